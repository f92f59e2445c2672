import type { IltNode } from '@records/content/ilt-page'
import { ref } from 'vue'
import type { ScriptRunner } from '../../script/runner'

/** What a button does by itself at a double click, beside its steps in the page's script. */
export function useOwnList(node: IltNode, runner: ScriptRunner, toggleRecording: () => void) {
  const { bus, displays } = runner
  const source = node.source ?? ''
  const list = (node.action?.click ?? []).map((entry) => ({ ...entry, targets: entry.ref_ids?.map(String) ?? [] }))
  const label = ref(source)
  /** A medium's two actions take turns. */
  const turns = [
    { event: 'playaudioforilt' as const, actions: ['audPause', 'audPlay'] },
    { event: 'playvideoforilt' as const, actions: ['vidPlay', 'vidPause'] },
  ]

  // What it reveals begins hidden, unless the script's init says otherwise.
  for (const { action_name, targets } of list) {
    if (action_name === 'showContent') targets.forEach((id) => displays.has(id) || displays.set(id, 'none'))
  }
  bus.on('medium-ended', () => (label.value = source))

  function runOwnList() {
    for (const { action_name, targets, source: labels } of list) {
      if (action_name === 'showContent' || action_name === 'hideContent') {
        targets.forEach((id) => displays.set(id, runner.isHidden(id) ? 'block' : 'none'))
      }
      if (targets.length) continue
      if (action_name === 'textChange') label.value = label.value === labels?.[0] ? source : (labels?.[0] ?? source)
      if (action_name === 'recordStop') toggleRecording()
    }
    for (const { event, actions } of turns) {
      const due = list.filter(({ action_name, targets }) => action_name === actions[0] && targets.length)
      due.forEach(({ targets }) => bus.emit(event, targets))
      if (due.length) actions.reverse()
    }
  }

  return { label, runOwnList }
}

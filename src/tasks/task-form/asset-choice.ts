import type { Asset } from '@records/content/asset'
import { readContent } from '@records/content/asset-content'
import type { Lesson } from '@records/content/course-tree'
import type { Task } from '@records/work/task'
import { computed, reactive, ref, shallowReactive, shallowRef } from 'vue'
import { findAssets } from '@/api/products'
import { withTicks } from '@/components/forms/ticks'
import { isEvaluable, rowsOf, ticksAfter } from './asset-rows'

export type AssetChoice = ReturnType<typeof useAssetChoice>

/** What a teacher has picked for a task: lessons, assets out of them, their order and their marks for evaluation. */
export function useAssetChoice(isOneBook: () => boolean) {
  /** In the order in which they were ticked. */
  const selectedLeaf = shallowRef<Lesson[]>([])
  const assets = shallowReactive(new Map<string, Asset>())
  /** Ticks and marks outlast their rows: a lesson that is ticked again brings them back. */
  const storetemparr = ref<string[]>([])
  const marks = ref<string[]>([])
  const order = ref<string[]>([])

  const tickedArr = computed(() => rowsOf(selectedLeaf.value, assets, order.value))
  const chosen = computed(() => tickedArr.value.filter(({ id }) => storetemparr.value.includes(id)))
  const evaluable = computed(() => idsOf(chosen.value.filter(isEvaluable)))
  const evalExe = computed(() => marks.value.filter((id) => evaluable.value.includes(id)))

  async function tickLessons(lessons: Lesson[]) {
    const found = await findAssets(lessons.flatMap(({ items }) => idsOf(items)))
    for (const [uid, asset] of found) {
      const content = readContent(asset.content)
      // What cannot be read cannot be played either, and is not offered.
      if (content) assets.set(uid, { ...asset, content })
    }
    selectedLeaf.value = [...new Set([...selectedLeaf.value, ...lessons])]
  }

  function untickLesson(lesson: Lesson) {
    selectedLeaf.value = selectedLeaf.value.filter((other) => other !== lesson)
  }

  function tick(wanted: string[]) {
    storetemparr.value = ticksAfter(isOneBook() ? [] : storetemparr.value, tickedArr.value, wanted)
    marks.value = marks.value.filter((id) => storetemparr.value.includes(id))
  }

  function mark(ids: string[], isMarked: boolean | null) {
    marks.value = withTicks(marks.value, ids, isMarked)
  }

  function putInOrder(rows: { id: string }[]) {
    order.value = idsOf(rows)
  }

  /** Puts the chosen asset at one place to another; there is none before the first and none after the last. */
  function move(from: number, to: number) {
    const ids = idsOf(chosen.value)
    if (to < 0 || to >= ids.length) return
    ids.splice(to, 0, ...ids.splice(from, 1))
    order.value = ids
  }

  /** Begins anew: with nothing, or with what a stored task holds of these lessons. */
  async function start({ exersices = [], evaluationExe = [] }: Task['data1'] = {}, lessons: Lesson[] = []) {
    selectedLeaf.value = []
    storetemparr.value = exersices
    order.value = exersices
    marks.value = evaluationExe
    const holding = lessons.filter(({ items }) => items.some(({ id }) => exersices.includes(id)))
    if (holding.length) await tickLessons(holding)
  }

  return reactive({
    selectedLeaf,
    tickedArr,
    chosen,
    evaluable,
    evalExe,
    estimatedtime: computed(() => chosen.value.reduce((sum, { seconds }) => sum + seconds, 0)),
    data1: computed(() => ({ exersices: idsOf(chosen.value), evaluationExe: evalExe.value })),
    tickLessons,
    untickLesson,
    tick,
    mark,
    putInOrder,
    move,
    start,
  })
}

const idsOf = (rows: { id: string }[]) => rows.map(({ id }) => id)

/*
 * Runs one game of making words: tiles are laid, the word is checked, and the board is cleared for
 * the next. `change` starts a delayed step once the board is full, `checkUserAnswer` judges and
 * records the word, and `nextWord` resets the board. All three share a single timer and cancel it
 * first, so a pending step never acts on a later board. `handOver` is the one way out to
 * `onSubmit`.
 */
import type { AssetContent } from '@records/content/asset-content'
import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import type { Verdict } from '@/exercises/contract/contract'
import { shuffled } from '@/exercises/widgets/shuffled'
import { elapsedTime } from '@/store/stopwatch'
import { BEFORE_CHECK, isFull, newBoard, spelled, type Board } from '../letter-board'
import { endingOf, letterSetsOf, settingsOf, wordsWith, type Answer, type LetterSet, type TriedWord } from './bingo'

/** The game, with one of the item's sets of letters. `onSubmit` hears of every new word, and whether it is the end. */
export function useWordMaking(item: AssetContent, onSubmit: (answer: Answer, isOver: boolean) => void) {
  const set = shuffled(letterSetsOf(item))[0] as LetterSet
  const settings = settingsOf(item, set)
  const emptyBoard = (slots: number): Board => ({
    ...newBoard(settings.pool, slots),
    reusesTiles: settings.reusesTiles,
  })

  const board = shallowRef(emptyBoard(settings.slots))
  const tried = shallowRef<TriedWord[]>([])
  const found = computed(() => wordsWith('correct', tried.value))
  const canSubmit = ref(false)
  /** Of the word that was just submitted, for as long as it is told. */
  const verdict = ref<Verdict>()
  const ending = ref<ReturnType<typeof endingOf> | 'time'>()
  let wordStartTime = elapsedTime()
  let timer: ReturnType<typeof setTimeout> | undefined
  // Without this, a pending check could still fire and submit after the game's scope is gone.
  onScopeDispose(() => clearTimeout(timer))

  /** The learner has moved a tile. */
  function change(changed: Board) {
    board.value = changed
    // Where shorter words are taken, one laid letter is enough to submit. Otherwise submitting
    // waits for a full board and the delay.
    canSubmit.value = settings.takesShorterWords && spelled(changed) !== ''
    clearTimeout(timer)
    if (!isFull(changed)) return
    timer = setTimeout(settings.checksAtOnce ? checkUserAnswer : () => (canSubmit.value = true), BEFORE_CHECK)
  }

  function checkUserAnswer() {
    clearTimeout(timer)
    const word = spelled(board.value)
    const isValid = set.words.includes(word)
    verdict.value = isValid ? 'right' : 'wrong'
    canSubmit.value = false
    // A word tried before still shows its verdict, but is neither recorded nor handed over again.
    if (tried.value.some((earlier) => earlier.word === word)) return
    const duration = elapsedTime() - wordStartTime
    tried.value = [...tried.value, { word, result: isValid ? 'correct' : 'incorrect', duration }]
    // `tried` must be updated first, since both the ending and the number found are worked out
    // from it.
    handOver(endingOf(set, tried.value))
  }

  function nextWord() {
    clearTimeout(timer)
    board.value = emptyBoard(ending.value ? 0 : settings.slots)
    verdict.value = undefined
    canSubmit.value = false
    wordStartTime = elapsedTime()
  }

  function handOver(how: typeof ending.value) {
    // The first ending stands: time running out after a success changes nothing and submits
    // nothing.
    if (ending.value) return
    ending.value = how
    // `ending` is already set here, so `nextWord` lays out a board with 0 slots and drops any
    // check still pending.
    if (how === 'time') nextWord()
    const answer = { userans: tried.value, actualAns: set.words, letters: set.letters, correctAns: found.value.length }
    onSubmit(answer, Boolean(how))
  }

  return {
    set,
    limit: settings.limit,
    board,
    found,
    attemptsLeft: computed(() => Math.max(0, set.minimum - wordsWith('incorrect', tried.value).length)),
    canSubmit,
    verdict,
    ending,
    change,
    checkUserAnswer,
    nextWord,
    timeUp: () => handOver('time'),
  }
}

/*
 * Runs a spelling game through a fixed list of words. A full board passed to `change` becomes
 * checkable after a short delay, `checkUserAnswer` turns it into right or wrong, and `wayOn`
 * offers what follows: the next word, the same word again, or the answer. `step` guards this path.
 * Scores are matched to words by index, so a word has to get its one score before `position` moves
 * on.
 */
import type { AssetContent } from '@records/content/asset-content'
import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { playOptionAudio } from '@/components/media/option-sound'
import type { WordTile } from '@/exercises/widgets/game/word-tiles'
import { BEFORE_CHECK, isFull, newBoard, spelled, type Board } from './letter-board'
import { groupsOf, hintsFor, playOrder, settingsOf, wordScore, type WordScore } from './word-spell'

/** The game, word by word. `onSubmit` hears of the scores after every try, and whether the last word is finished. */
export function useSpelling(
  item: AssetContent,
  tries: number,
  onSubmit: (scores: WordScore[], isOver: boolean) => void,
) {
  const settings = settingsOf(item)
  const words = playOrder(groupsOf(item), settings.shuffles)
  const scores: WordScore[] = []

  const position = ref(0)
  const currentWord = computed(() => words[position.value] as WordTile)
  const letters = computed(() => [...currentWord.value.word])
  const board = shallowRef<Board>(newBoard([]))
  const wrongTries = ref(0)
  const step = ref<'open' | 'full' | 'right' | 'wrong' | 'shown' | 'over'>('open')
  const isLast = computed(() => position.value === words.length - 1)

  function playAudio() {
    const { audio } = currentWord.value.media
    if (settings.playsSound && audio) playOptionAudio(audio, 'words_media/audio')
  }

  function setUpWord() {
    board.value = newBoard(letters.value)
    step.value = 'open'
    playAudio()
  }

  const finishWord = (score: number) => scores.push({ word: currentWord.value.word, score })

  /** A word that is not finished counts nothing. */
  function handOver() {
    const all = words.map(({ word }, place) => scores[place] ?? { word, score: 0 })
    onSubmit(all, scores.length === words.length)
  }

  function checkUserAnswer() {
    // The check moves the step off 'full', so a second call for the same board neither counts
    // another try nor adds another score.
    if (step.value !== 'full') return
    step.value = spelled(board.value) === currentWord.value.word ? 'right' : 'wrong'
    // With 3 tries, a word right at once scores 3/3 = 1, and after one wrong try 2/3.
    if (step.value === 'right') finishWord(wordScore(wrongTries.value, tries))
    else wrongTries.value++
    handOver()
  }

  function showAnswer() {
    board.value = { pool: [], slots: letters.value.map((letter, id) => ({ id, letter })) }
    step.value = isLast.value ? 'over' : 'shown'
    // The score goes in before the hand-over: for the last word the two lengths then agree, and
    // the game is reported as over.
    finishWord(0)
    handOver()
  }

  function nextWord() {
    if (isLast.value) return void (step.value = 'over')
    position.value++
    // `setUpWord` leaves this count alone, so that trying again keeps it; a new word has to clear
    // it here.
    wrongTries.value = 0
    setUpWord()
  }

  let timer: ReturnType<typeof setTimeout> | undefined
  /** The learner has moved a tile. */
  function change(changed: Board) {
    board.value = changed
    step.value = 'open'
    // A tile moved within the delay cancels the pending check, which would otherwise mark a board
    // as full that may have a hole again.
    clearTimeout(timer)
    if (!isFull(changed)) return
    timer = setTimeout(() => {
      step.value = 'full'
      if (settings.checksAtOnce) checkUserAnswer()
    }, BEFORE_CHECK)
  }
  // A check still pending could otherwise submit after the scope has ended.
  onScopeDispose(() => clearTimeout(timer))

  /** The one button of the verdict. */
  const wayOn = computed(() => {
    if (step.value === 'right') return { label: 'Next', go: nextWord }
    if (step.value !== 'wrong') return undefined
    return wrongTries.value < tries ? { label: 'Try Again', go: setUpWord } : { label: 'Show Answer', go: showAnswer }
  })

  setUpWord()

  return {
    settings,
    count: words.length,
    position,
    currentWord,
    hints: computed(() => hintsFor(letters.value, settings.hintsShortWords)),
    accepts: (letter: string, slot: number) => !settings.isStrict || letters.value[slot] === letter,
    board,
    step,
    wayOn,
    change,
    playAudio,
    checkUserAnswer,
    nextWord,
  }
}

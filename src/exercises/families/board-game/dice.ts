import { computed, onScopeDispose, ref } from 'vue'
import { staticSoundAddress } from '@/components/media/media-address'
import { cellAt, cellId, type BoardShape } from './board-game'

/** Milliseconds. */
const ROLLING = 1800

/** The game goes on without a word where its sound cannot be had. */
function playGameSound(file: string): void {
  new Audio(staticSoundAddress(file)).play().catch((error) => console.warn(`${file} cannot be heard`, error))
}

const drawnUpTo = (highest: number) => 1 + Math.floor(Math.random() * highest)

/** One die moves a token along the board; of two, the left one names the row and the top one the column. */
export function useDice(shape: BoardShape) {
  const { rows, cols, hasOneDie } = shape
  const left = ref(drawnUpTo(rows))
  const top = ref(drawnUpTo(cols))
  const isRolling = ref(false)
  /** How far the token has come; 0 is before the first cell. */
  const steps = ref(0)
  const token = computed(() => (steps.value ? cellAt(steps.value, shape) : undefined))
  /** Where the last landing was, also when it is no longer marked. */
  const landed = ref<string>()
  const isMarked = ref(false)
  /** Where the token was before this roll. */
  const trail = ref<string>()
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  function playGame() {
    if (isRolling.value) return
    playGameSound('DICE.ogg')
    isRolling.value = true
    isMarked.value = false
    trail.value = token.value
    timer = setTimeout(land, ROLLING)
  }

  function land() {
    isRolling.value = false
    left.value = drawnUpTo(rows)
    top.value = drawnUpTo(hasOneDie ? 6 : cols)
    if (hasOneDie && steps.value + top.value > rows * cols) return
    if (hasOneDie) steps.value += top.value
    landed.value = token.value ?? cellId(left.value, top.value)
    isMarked.value = true
    playGameSound('MESSAGE-B_Accept.ogg')
  }

  function restartGame() {
    steps.value = 0
    isMarked.value = false
    trail.value = undefined
  }

  /** A new try needs a new landing; the token stays. */
  function forgetLanding() {
    landed.value = undefined
    isMarked.value = false
  }

  return { left, top, isRolling, token, landed, isMarked, trail, playGame, restartGame, forgetLanding }
}

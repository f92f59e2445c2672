import { computed, ref } from 'vue'

const running = ref(0)

/** While true, the `Loader` covers the screen. */
export const isLoading = computed(() => running.value > 0)

/** The next screen is on its way. Until it is there, the old one can be used: for another way, or to go back. */
export const isScreenComing = ref(false)

/** How far the work is, in words for whoever waits, such as "40 % sent". */
export const howFar = ref('')

/** What goes on though its screen has been left: a notice of its own says how far it is. */
export const goingOnBehind = ref(0)

/** Covers the screen until the work is done, however it ends. */
export async function withLoader<Answer>(work: () => Promise<Answer>): Promise<Answer> {
  running.value++
  try {
    return await work()
  } finally {
    running.value--
    if (!running.value) howFar.value = ''
  }
}

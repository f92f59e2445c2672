import { computed, ref } from 'vue'

const running = ref(0)

/** While true, the main page covers the screen with its `loader`. */
export const isLoading = computed(() => running.value > 0)

/** How far the work is, in words for whoever waits, such as "40 % sent". */
export const howFar = ref('')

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

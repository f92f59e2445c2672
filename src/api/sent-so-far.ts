import { computed, reactive } from 'vue'

/** A large file on its way, in characters. */
interface OnItsWay {
  length: number
  arrived: number
}

/** Those that are sent one behind the other count together, until the last one is through. */
const files = reactive<OnItsWay[]>([])
let underWay = 0

/** For whoever waits for files to arrive, such as "40 % sent". */
export const sentSoFar = computed(() => {
  const sum = (key: keyof OnItsWay) => files.reduce((all, file) => all + file[key], 0)
  return sum('arrived') ? `${Math.floor((100 * sum('arrived')) / sum('length'))} % sent` : ''
})

/** Counts a file while it is sent. `send` gets what tells how much of it has arrived. */
export async function withProgress<Answer>(
  length: number,
  send: (tell: (arrived: number) => void) => Promise<Answer>,
): Promise<Answer> {
  const file = reactive({ length, arrived: 0 })
  files.push(file)
  underWay++
  try {
    return await send((arrived) => (file.arrived = Math.max(file.arrived, arrived)))
  } finally {
    underWay--
    if (!underWay) files.length = 0
  }
}

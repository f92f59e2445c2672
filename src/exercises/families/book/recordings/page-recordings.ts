import type { AssetContent } from '@records/content/asset-content'
import type { PageRecordEntry } from '@records/work/user-log'
import { computed, reactive, type Ref } from 'vue'
import { uploadAddress } from '@/components/media/media-address'
import { useExerciseHost } from '@/exercises/contract/exercise-host'
import { replaced } from '@/exercises/widgets/replaced'
import { useAnswerRecorder } from '@/mixins/recording/AnswerRecorder'
import { saveRecording } from './reading-log'

export type PageRecordings = ReturnType<typeof usePageRecordings>

/** The reader's own voice, by page number. A learner's goes into the reading log; anybody else only tries it out. */
export function usePageRecordings(
  item: AssetContent,
  entries: Ref<PageRecordEntry[]>,
  give: (entries: PageRecordEntry[]) => void,
) {
  const { isLearner, assignmentID } = useExerciseHost().sitting
  let lastSave: Promise<unknown> = Promise.resolve()

  async function keep(uploadId: string, page: number) {
    if (!isLearner) return give(replaced(entries.value, page - 1, { visitedOn: [], recordedAudio: uploadId }))
    // One after the other, however the one before ended: each writes the whole log.
    const save = async () => give(await saveRecording(item, assignmentID, page, uploadId))
    await (lastSave = lastSave.then(save, save))
  }

  const recorder = useAnswerRecorder(keep, { isTrial: !isLearner })
  const { recording, isOpening, spoken, sendAgain } = recorder

  const toggleRecording = (page: number) => recorder.toggleRecording(page, Boolean(addressOf(page)))

  /** Whoever turns a page has read it to its end. */
  const finish = () => void recorder.endRecording()

  function addressOf(page: number): string | undefined {
    const uploadId = entries.value[page - 1]?.recordedAudio
    return spoken.get(page)?.url ?? (uploadId ? uploadAddress(uploadId) : undefined)
  }

  const saving = computed(() => [...spoken].flatMap(([page, { state }]) => (state === 'sending' ? page : [])))
  const isUnsent = (page: number) => spoken.get(page)?.state === 'kept here'

  return reactive({ recording, isOpening, saving, toggleRecording, finish, addressOf, isUnsent, sendAgain })
}

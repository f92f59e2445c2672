/*
 * Keeps the state of the form for a task and turns it into a record. The products load first and
 * settle the product; the course depends on that product and on the task type, and its lessons
 * then fill the asset choice. `store` takes either the medium or the asset choice, depending on
 * the type, and creates a task or saves the changes to one.
 */
import { courseRoot, lessonsIn, libraryRoot, outlineOf } from '@records/content/course-tree'
import type { Task, TaskMediaItem } from '@records/work/task'
import { uid } from 'quasar'
import { computed, reactive } from 'vue'
import { findCourseTree, findOwnProducts, findSiteProducts } from '@/api/products'
import { saveChanges } from '@/api/record-forms'
import { app } from '@/api/server-client'
import { createUpload } from '@/api/uploads'
import { useLoad } from '@/mixins/screen/loading'
import { useAssetChoice } from './asset-choice'
import { newMedium } from './medium'

/** A task in the making: a new one, or the changes to a stored one. */
export function useTaskForm(task?: Task) {
  const form = reactive({
    tasktype: task?.tasktype ?? 'assets',
    productId: task?.product_uid ?? undefined,
    title: task?.title ?? '',
    tags: task?.tags?.tags.map(String) ?? [],
    description: task?.description ?? '',
    medium: newMedium(),
  })
  // Passed as a function, so that each tick goes by the type chosen at that moment.
  const choice = useAssetChoice(() => form.tasktype === 'library')

  // A stored task keeps its product, also when its teacher's classes no longer have it.
  const products = useLoad(task ? findSiteProducts : findOwnProducts, 'Could not load the products', {
    // Fills in the first product only where none is set; the product of a stored task stays.
    done: ([first]) => (form.productId ??= first?.productId),
  })
  // Undefined until the products are there, and also when the chosen one is not among them.
  const product = computed(() => products.data?.find(({ productId }) => productId === form.productId))

  const course = useLoad(
    async () => {
      // Empties the choice before anything is fetched, so that no assets of the former product
      // remain if the course cannot be loaded.
      await choice.start()
      if (!product.value || form.tasktype === 'media') return undefined
      const { coursePermissions } = product.value
      const root = (form.tasktype === 'library' ? libraryRoot : courseRoot)(await findCourseTree(product.value))
      return { outline: outlineOf(root?.data ?? [], coursePermissions), lessons: root ? lessonsIn(root) : [] }
    },
    'Could not load the course',
    {
      lazy: true,
      watch: [product, () => form.tasktype],
      // Every load offers the stored assets again, but only lessons that hold some of them get
      // ticked. Under another product nothing is chosen, and going back to the first one restores
      // the stored choice.
      done: (found) => choice.start(task?.data1, found?.lessons),
    },
  )

  async function uploadMedium(): Promise<TaskMediaItem> {
    const { instruction, mediaType, file } = form.medium
    if (!file) throw new Error('No file is chosen')
    const id = await createUpload(file, { type: 'mediaTask' })
    return { uid: uid(), instruction, mediaType, mediaurl: `/userUploadedData/${id}` }
  }

  /** The server knows by it a new task that it already has: a Save is pressed again when its answer gets lost. */
  const ownUid = uid()

  // A medium is uploaded before the record is sent, so a failed upload leaves the task unsaved.
  // Its length is typed in minutes and stored in seconds: "2" becomes 120. Only a new task carries
  // `ownUid`; a stored one goes through `saveChanges`.
  async function store(): Promise<Task> {
    const { tasktype, title, tags, description, medium, productId } = form
    const content =
      tasktype === 'media'
        ? { data1: { media: [await uploadMedium()] }, estimated_time: Number(medium.minutes) * 60, product_uid: null }
        : { data1: choice.data1, estimated_time: choice.estimatedtime, product_uid: productId }
    const record = { title, tags: { tags }, description, remarks: task?.remarks ?? '', tasktype, ...content }
    const service = app.service('tasks')
    return task ? saveChanges(service, task, record) : service.create({ ...record, uid: ownUid })
  }

  return { form, choice, products, course, store }
}

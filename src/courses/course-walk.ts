/*
 * Holds the state of a walk through a course tree: a replaceable top and the nodes opened below
 * it, from which the breadcrumb, the level on screen and the heading are computed. Opening a node
 * either goes one level down or fetches exercises and hands them to the player. Before the player
 * opens, the ids of the opened nodes are stored; the next walk reads and removes them when it is
 * set up, and restores the level if it was reached from the player.
 */
import { readContent } from '@records/content/asset-content'
import { libraryRoot, nodesOnPath, titleOf } from '@records/content/course-tree'
import type { CourseNode } from '@records/content/product'
import type { SiteProduct } from '@records/school/site-config'
import { computed, reactive, ref, shallowRef } from 'vue'
import { useRouter } from 'vue-router'
import { findAssets, findCourseTree } from '@/api/products'
import { useSave } from '@/mixins/screen/loading'
import { notify } from '@/mixins/screen/notices'
import { useCourses } from '@/store/courses'
import type { ScreenParameters } from '@/store/screen-parameters'
import { openScreen } from '@/store/screens'
import { storage } from '@/store/storage'

const NAME_SEPARATOR = ' | '
const ID_SEPARATOR = '|*&*|'

/** The way down a course or a library, level by level, to a lesson or a book; and the way back from the player. */
export function useCourseWalk(parameters: ScreenParameters['coursedynamic']) {
  const router = useRouter()
  const top = shallowRef(parameters)
  /** The nodes below the top that lead to the level on screen. */
  const opened = shallowRef<CourseNode[]>([])
  /** File names of the covers on screen, by book. */
  const covers = ref<Record<string, string>>({})

  // The names start with the page's and run parallel to `path`, whose first node is the top.
  const breadcrumb = computed(() => [top.value.pagename, ...opened.value.map(titleOf)])
  const path = computed(() => [top.value.coursedata, ...opened.value])
  // One name that is exactly "books" or "library", in any case, is enough, so a node opened
  // further down can also turn the walk into a library.
  const isLibrary = computed(() => breadcrumb.value.some((name) => /^(books|library)$/i.test(name)))
  // A shelf is a class opened within a library; its children are the books whose covers are shown.
  const isShelf = computed(() => isLibrary.value && opened.value.at(-1)?.isClass === true)
  const level = computed(() => {
    const nodes = path.value.at(-1)?.data ?? []
    // `coursePermissions` works as a list of exclusions: a node whose value is in it is left out.
    // Shelves are not filtered.
    return isShelf.value ? nodes : nodes.filter(({ value }) => !top.value.product.coursePermissions?.includes(value))
  })

  const show = useSave(async (nodes: CourseNode[]) => {
    const last = nodes.at(-1)
    // The covers are awaited before the level changes, so a shelf appears together with them, and
    // a failed fetch leaves the present level in place.
    if (last?.isClass) covers.value = await findCovers(last.data ?? [])
    opened.value = nodes
  }, 'Could not load the books')

  const play = useSave(
    async (lesson: CourseNode, items: CourseNode[]) => {
      const assets = await findAssets(items.map(({ id }) => id))
      // The exercises keep the order of the items. An item without an asset adds nothing, and
      // assets without a name are dropped.
      return { lesson, ExList: items.flatMap(({ id }) => assets.get(id) ?? []).filter(({ asset_name }) => asset_name) }
    },
    'Could not load the exercises',
    {
      async done({ lesson, ExList }) {
        if (!ExList.length) return notify(`No Exercises available in ${titleOf(lesson)}`)
        // The lesson itself is not part of the stored path, so the way back ends at the level that
        // lists it.
        storage.set('wholepath', opened.value.map(({ id }) => id).join(ID_SEPARATOR))
        useCourses().setCoursePath([...breadcrumb.value, titleOf(lesson)].join(NAME_SEPARATOR))
        // The current top goes along rather than the original parameters, because `changeLibrary`
        // may have replaced it. `fromexe` is what a later walk checks before it restores the
        // stored path.
        const course = { ...top.value, fromexe: true }
        await openScreen('ex-content-page', { with: { ExList, pagefrom: 'course', course }, replace: true })
      },
    },
  )

  // The order of the checks matters. A node without `isClass` is played, through its children or
  // as its own only item; a class is played in a course but opened as a shelf in a library; any
  // other node opens if it has children.
  async function open(node: CourseNode) {
    const children = node.data ?? []
    if (node.isClass === undefined) return play(node, node.data ?? [node])
    if (node.isClass && !isLibrary.value) return play(node, children)
    if (children.length) return show([...opened.value, node])
    notify(node.isClass ? 'No Exercises Available' : 'No Exercises available')
  }

  /** A course is climbed level by level; the library's top is one step away from everywhere. */
  async function back() {
    // With nothing opened the walk is left altogether. Otherwise a library clears the whole path,
    // while a course drops only its last node.
    if (!opened.value.length) await router.push(top.value.inLibrary ? '/dashboard' : '/products')
    else opened.value = top.value.inLibrary ? [] : opened.value.slice(0, -1)
  }

  const changeLibrary = useSave(async (product: SiteProduct) => {
    const coursedata = libraryRoot(await findCourseTree(product))
    // Without a library root the present product and its books stay on screen.
    if (coursedata) top.value = { ...top.value, product, coursedata }
    else notify('Books are not available', 'negative')
  }, 'Could not load the books')

  const wholepath = storage.get('wholepath')
  // The path is removed even when it is not used, so that it cannot reopen a level in a later
  // walk.
  storage.remove('wholepath')
  if (parameters.fromexe && wholepath) {
    const nodes = nodesOnPath(parameters.coursedata.data ?? [], wholepath.split(ID_SEPARATOR))
    // A path that no longer leads through the tree sends the user to the products. Neither way is
    // awaited, so the walk is returned before the level is restored.
    void (nodes ? show(nodes) : router.replace('/products'))
  }

  const product = computed(() => top.value.product)
  const heading = computed(() => breadcrumb.value.join(NAME_SEPARATOR))
  // `reactive` unwraps the refs, so users read `level` or `heading` without `.value`.
  return reactive({ product, opened, breadcrumb, heading, level, isShelf, covers, open, back, changeLibrary })
}

/**
 * Only the first entry of a book's content is looked at; without a header image the book gets "".
 */
async function findCovers(books: CourseNode[]): Promise<Record<string, string>> {
  const assets = await findAssets(books.map(({ id }) => id))
  const covers = [...assets].map(([uid, { content }]) => {
    const entries = readContent(content)?.content.epage.options.content as
      { book?: { headerimg?: string } }[] | undefined
    return [uid, entries?.[0]?.book?.headerimg ?? '']
  })
  return Object.fromEntries(covers)
}

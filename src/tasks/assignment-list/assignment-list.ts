/*
 * Loads assignments and keeps the rows of the current page. Both ways of loading hand back the
 * same trio of loader, pages and search, so that opening a tab and sorting work alike for either.
 * Rows pass from the answer through the pages into `assiTemp`, which a sort may reorder until
 * other rows replace it.
 */
import type { AssignmentListItem, AssignmentTab } from '@records/work/assignment-state'
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { platform } from '@/api/platform'
import { app } from '@/api/server-client'
import type { Query } from '@/api/services'
import { useLoad } from '@/mixins/screen/loading'
import { notify } from '@/mixins/screen/notices'
import { usePages, useServerPages } from '@/mixins/screen/paging'

const size = platform.isMobileApp ? 5 : 10
const NOT_LOADED = 'Could not load the assignments. Please check your internet connection'

const find = (query: Query) =>
  app.service('get-assignment-by-status').find({ query: { ...query, $sort: { createdAt: -1 } } })

/** Assignments, newest first, by pages. */
export function useAssignmentList(isLearner: boolean) {
  const selectedTab = ref<AssignmentTab>('new')
  /** What to search for in the titles. */
  const assignmentName = ref('')
  const sortedBy = ref<1 | -1>()
  const { load, pages, search } = isLearner ? wholeTab() : pageByPage()

  /** A learner turns pages and searches without the server. */
  function wholeTab() {
    const matches = shallowRef<AssignmentListItem[]>()
    const load = useLoad(() => find({ filter_by: selectedTab.value }), NOT_LOADED)
    const pages = usePages(() => matches.value, { size })
    // Each new answer brings the whole tab back and so ends a former search. With the sync flush
    // the matches have changed before the next statement runs.
    watch(
      () => load.data,
      (answer) => (matches.value = answer?.data),
      { flush: 'sync' },
    )

    function search() {
      const name = assignmentName.value.trim().toLowerCase()
      const found = load.data?.data.filter(({ title }) => title.toLowerCase().includes(name))
      // An empty name is found in every title and shows the whole tab again, without a notice. A
      // name without a match returns here, before the rows and the page are touched.
      if (name && !found?.length) return notify('No Match Found')
      matches.value = found
      pages.page = 1
    }
    return { load, pages, search }
  }

  function pageByPage() {
    const named = (name: string) => (name ? { $iLike: `%${name}%` } : undefined)
    const pages = useServerPages(
      (page) => find({ assignmentName: named(assignmentName.value.trim()), ...page }),
      NOT_LOADED,
      { size },
    )
    // One object is both loader and pages here. The query reads the name when it is built, so the
    // search only has to go to the first page.
    return { load: pages, pages, search: () => void (pages.page = 1) }
  }

  async function openTab(tab: AssignmentTab) {
    // A learner's matches follow this data, so clearing it takes the old tab's rows away at once.
    // The tab and the name are set before the reload, whose query reads them.
    load.data = undefined
    selectedTab.value = tab
    assignmentName.value = ''
    pages.page = 1
    await load.reload()
  }

  const assiTemp = shallowRef<AssignmentListItem[]>()
  watch(
    () => pages.rows,
    (rows) => (assiTemp.value = rows),
    { flush: 'sync' },
  )

  /** Only the rows on screen; each call turns the order round. */
  function sort() {
    // `sortedBy` is undefined at first, so the first call puts the oldest on top and the second
    // the newest.
    const direction = sortedBy.value === 1 ? -1 : 1
    const day = isLearner ? 'commences' : 'createdAt'
    const byDay = (one: AssignmentListItem, other: AssignmentListItem) => Date.parse(one[day]) - Date.parse(other[day])
    // A shallowRef reacts only when its value is replaced, hence a sorted copy, which also leaves
    // the loaded rows in their order. Before there are rows, it stays undefined.
    assiTemp.value &&= [...assiTemp.value].sort((one, other) => direction * byDay(one, other))
    sortedBy.value = direction
  }

  return reactive({
    load,
    pages,
    assiTemp,
    selectedTab,
    /** How many a learner has in the tab. */
    totalAssignment: computed(() => load.data?.data.length),
    assignmentName,
    sortedBy,
    openTab,
    search,
    sort,
  })
}

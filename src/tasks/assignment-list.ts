import type { AssignmentListItem, AssignmentTab } from '@records/assignment-state'
import { computed, reactive, ref } from 'vue'
import { platform } from '@/api/platform'
import { app } from '@/api/server-client'
import { withLoader } from '@/mixins/loader'
import { notify, notifyFailure } from '@/mixins/notices'

const rowsPerPage = platform.isMobileApp ? 5 : 10

/**
 * Assignments, newest first, by pages. A learner gets a whole tab at once, and turns pages and searches without the
 * server; everybody else gets one page at a time.
 */
export function useAssignmentList(isLearner: boolean) {
  const selectedTab = ref<AssignmentTab>('new')
  /** The learner's whole tab, or the others' page. */
  const answered = ref<AssignmentListItem[]>()
  /** The same, or a learner's matches in it. */
  const rows = ref<AssignmentListItem[]>([])
  const total = ref(0)
  const page = ref(1)
  /** What to search for in the titles; the field's own button empties it to null. */
  const assignmentName = ref<string | null>('')
  const sortedBy = ref<1 | -1>()

  const first = computed(() => (isLearner ? (page.value - 1) * rowsPerPage : 0))
  const assiTemp = computed(() => rows.value.slice(first.value, first.value + rowsPerPage))

  async function load() {
    answered.value = undefined
    const asked = isLearner
      ? { filter_by: selectedTab.value }
      : {
          assignmentName: assignmentName.value ? { $iLike: `%${assignmentName.value}%` } : undefined,
          $skip: (page.value - 1) * rowsPerPage,
          $limit: rowsPerPage,
        }
    const query = { ...asked, $sort: { createdAt: -1 } }
    try {
      const { data, total } = await withLoader(() => app.service('get-assignment-by-status').find({ query }))
      answered.value = data
      show(data, total)
    } catch (error) {
      show([])
      notifyFailure(error, 'Could not load the assignments. Please check your internet connection')
    }
  }

  function show(found: AssignmentListItem[], count = found.length) {
    rows.value = found
    total.value = count
  }

  async function openTab(tab: AssignmentTab) {
    show([])
    selectedTab.value = tab
    assignmentName.value = ''
    page.value = 1
    await load()
  }

  async function openPage(number: number) {
    page.value = number
    if (!isLearner) await load()
  }

  async function search() {
    if (!isLearner) return openPage(1)
    const name = assignmentName.value?.toLowerCase() ?? ''
    const matches = (answered.value ?? []).filter(({ title }) => title.toLowerCase().includes(name))
    if (name && !matches.length) return notify('No Match Found')
    show(matches)
    page.value = 1
  }

  /** Only the rows on screen; each call turns the order round. */
  function sort() {
    const direction = sortedBy.value === 1 ? -1 : 1
    const day = isLearner ? 'commences' : 'createdAt'
    const sorted = [...assiTemp.value].sort((one, other) => direction * (Date.parse(one[day]) - Date.parse(other[day])))
    rows.value.splice(first.value, sorted.length, ...sorted)
    sortedBy.value = direction
  }

  void load()

  return reactive({
    assiTemp,
    page,
    pages: computed(() => Math.ceil(total.value / rowsPerPage)),
    isEmpty: computed(() => answered.value?.length === 0),
    selectedTab,
    /** How many a learner has in the tab. */
    totalAssignment: computed(() => answered.value?.length),
    assignmentName,
    sortedBy,
    openTab,
    openPage,
    search,
    sort,
  })
}

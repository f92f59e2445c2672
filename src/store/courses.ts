import { defineStore } from 'pinia'

/** Where the user stands in the course browser, and how its exercises are played. */
export const useCourses = defineStore('courses', {
  state: () => ({
    /** Titles and ids of the opened course levels, from the top. */
    breadcrumarr: [] as string[],
    coursestate: [] as string[],
    /** The titles joined by " | ". */
    coursePath: null as string | null,
    defaults: {
      /** As it was typed: "5", or nothing. */
      attempts: 1 as number | string,
      showgotofunctionality: true,
      showattemptpopup: true,
      showpreviousbutton: true,
      showanswerfunctionality: true,
      showresetfunctionality: true,
      shufflefunctionality: true,
    },
  }),
  actions: {
    /** The defaults are the machine's, not the person's. */
    forgetPerson() {
      const { defaults } = this
      this.$reset()
      this.defaults = defaults
    },
    setBreadCrumArr(title: string) {
      this.breadcrumarr.push(title)
    },
    setNullBreadCrum() {
      this.breadcrumarr = []
    },
    setCoursestate(nodeId: string | null | undefined) {
      if (nodeId && !this.coursestate.includes(nodeId)) this.coursestate.push(nodeId)
    },
    setCoursestatenull() {
      this.coursestate = []
    },
    setCoursePath(path: string) {
      this.coursePath = path
    },
    setNullCoursePath() {
      this.coursePath = null
    },
    updateDefaults(defaults: typeof this.defaults) {
      this.defaults = defaults
    },
  },
  kept: ['breadcrumarr', 'coursestate', 'coursePath', 'defaults'],
})

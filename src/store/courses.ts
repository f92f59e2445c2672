import { defineStore } from 'pinia'

/** Where the user stands in the course browser, and how its exercises are played. */
export const useCourses = defineStore('courses', {
  state: () => ({
    /** The titles of the levels that opened the player, joined by " | ". */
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
  kept: ['coursePath', 'defaults'],
})

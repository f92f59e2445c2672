import { ref } from 'vue'

/** Why the server has refused the session, from then until the next sign-in. It outlasts the stores, which start afresh. */
export const refusedSession = ref<string>()

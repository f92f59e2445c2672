import type { SiteConfig } from '@records/school/site-config'
import { useTimeout } from 'quasar'
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useRouter } from 'vue-router'
import { app, socket } from '@/api/server-client'
import { endSession } from '@/api/session'
import { serverInPage } from '@/api/server-state'
import type { Settings } from '@/api/settings'
import { within } from '@/api/within'
import { useBranding } from '@/mixins/BrandingMixin'
import { whenAnswered } from '@/mixins/screen/when-answered'
import { storage } from '@/store/storage'
import { isHostedRole } from '@/store/who'
import { schoolOfServer } from './find-school'
import { followName } from './school-of-name'

const ANSWER_TIMEOUT = 3_000
/** On a poor line a new connection takes several answers' time. */
const CONNECTION_TIMEOUT = 8_000
const TRY_AGAIN_AFTER = 5_000

/** The server behind the login screen and the school that it shows. Opening the screen ends any earlier session. */
export function useLoginServer() {
  const router = useRouter()
  const role = ref('')
  const school = shallowRef<SiteConfig | null>(null)
  const serverconnectionflag = ref(false)
  const notification = ref('')
  const isHosted = computed(() => isHostedRole(role.value))
  const names = followName(school)
  const { registerTimeout } = useTimeout()

  async function open() {
    await endSession()
    const known = serverInPage()
    if (known) show(known)
    await askServer()
  }

  function show(server: NonNullable<Settings['SERVER']>) {
    school.value = server.school
    storage.set('server_role', server.role)
    role.value = server.role
  }

  async function askServer() {
    try {
      const patience = socket.connected ? ANSWER_TIMEOUT : CONNECTION_TIMEOUT
      const answer = await within(patience, app.service('get-server-role').find())
      if (!role.value) {
        const served = isHostedRole(answer) ? null : await within(ANSWER_TIMEOUT, schoolOfServer())
        show({ role: answer, school: served })
      }
      serverconnectionflag.value = false
      // The guard has let a browser through that was signed in to an earlier server at this address.
      if (!isHostedRole(answer) && !school.value) await router.replace('/welcome')
    } catch (error) {
      console.warn('The site server does not say which school it serves', error)
      serverconnectionflag.value = true
      registerTimeout(() => void askServer(), TRY_AGAIN_AFTER)
    }
  }

  function readNotification() {
    const query = { verb: 'notification', context: { flag: true } }
    return whenAnswered(app.service('user-logs').find({ query }), ({ data }) => {
      notification.value = (data[0]?.context as { text?: string } | undefined)?.text ?? ''
    })
  }

  watch([role, school], () => useBranding().checkCustomerParentInfo(school.value))
  watch(isHosted, readNotification)
  const opened = open()

  return reactive({
    role,
    school,
    isHosted,
    /** The server cannot be reached, or does not say which school it serves. */
    serverconnectionflag,
    /** What the hosted server has to tell everybody. */
    notification,

    setDefaultData(username: string) {
      if (isHosted.value) names.setDefaultData(username)
    },
    /** Afterwards `school` is the one that the user name belongs to. */
    async checkSchoolFun(username: string) {
      await opened
      if (isHosted.value) await names.checkSchoolFun(username)
    },
  })
}
export type LoginServer = ReturnType<typeof useLoginServer>

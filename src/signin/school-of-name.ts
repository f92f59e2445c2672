import type { SiteConfig } from '@records/school/site-config'
import type { Ref } from 'vue'
import { aliasOf, schoolOfAlias } from './find-school'

/**
 * On the hosted server the school follows the user name: it is looked up when the name is complete, and gone as soon
 * as another alias is typed. So the school on screen is always the one that the name belongs to.
 */
export function followName(school: Ref<SiteConfig | null>) {
  const nothing = { alias: '', search: Promise.resolve() }
  let sought = nothing

  /** While the name is being typed. */
  function setDefaultData(username: string): void {
    if (aliasOf(username) === sought.alias) return
    sought = nothing
    school.value = null
  }

  /** Once the name is complete. */
  function checkSchoolFun(username: string): Promise<void> {
    setDefaultData(username)
    const alias = aliasOf(username)
    if (alias !== sought.alias) sought = { alias, search: lookUp(alias) }
    return sought.search
  }

  async function lookUp(alias: string): Promise<void> {
    try {
      const found = await schoolOfAlias(alias)
      // Another alias may have been typed meanwhile.
      if (alias === sought.alias) school.value = found
    } catch (error) {
      if (alias === sought.alias) sought = nothing
      throw error
    }
  }

  return { setDefaultData, checkSchoolFun }
}

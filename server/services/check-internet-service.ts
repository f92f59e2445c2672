import { spawn } from 'node:child_process'
import { NotImplemented } from '@feathersjs/errors'
import type { SiteServer } from '../site-server'

const ONE_HOUR = 60 * 60_000

/** The in-charge wants a newer program: starts the command that whoever looks after the server has set for this. */
export const checkInternetService = ({ settings: { updateCommand } }: SiteServer) => {
  let startedAt = 0
  return {
    async find() {
      if (!updateCommand) throw new NotImplemented('This server has no UPDATE_COMMAND')
      if (Date.now() - startedAt > ONE_HOUR) {
        startedAt = Date.now()
        // It may end this process, and has to outlive it.
        spawn(updateCommand, { shell: true, detached: true, stdio: 'inherit' }).unref()
      }
      return 'ok'
    },
  }
}

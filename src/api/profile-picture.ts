import { app } from './server-client'

/** The address of a person's picture; whoever has none is shown as an owl. */
export function profilePicture(avatar: string | null | undefined): string {
  return avatar ? `${app.MEDIA_URL}/image/${avatar}` : 'statics/default_profile.png'
}

import { whenUnused } from '@/api/server-client'
import { isCodeComing } from './late-code'
import { isLoading, isScreenComing } from './loader'

const LOOK_AGAIN_AFTER = 200

/** Somebody waits for a screen, or for what a press has asked for. */
export const isAnythingAwaited = () => isLoading.value || isScreenComing.value || isCodeComing.value

/** Resolves at a moment when the line is free for what nobody has asked for. */
export async function whenNobodyWaits(): Promise<void> {
  await whenUnused()
  while (isAnythingAwaited()) {
    await new Promise((end) => setTimeout(end, LOOK_AGAIN_AFTER))
    await whenUnused()
  }
}

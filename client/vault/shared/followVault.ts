import { followChannel } from '#client/core/live/followChannel.ts'
import { refreshVault } from '#client/vault/shared/vaultItems.ts'

/** What is told in one go is read in one go. */
const GATHER_MS = 200

/** Has an open vault read afresh whenever something in it has changed elsewhere, until the function that this gives back is called. */
export function followVault() {
  let timer: ReturnType<typeof setTimeout> | undefined
  const refresh = () => {
    clearTimeout(timer)
    timer = setTimeout(() => void refreshVault().catch(() => {}), GATHER_MS)
  }
  const unfollow = followChannel('/vault', {
    enter: 'vault:watch',
    event: 'vault:changed',
    onEvent: refresh,
    onEnter: refresh,
  })
  return () => {
    clearTimeout(timer)
    unfollow()
  }
}

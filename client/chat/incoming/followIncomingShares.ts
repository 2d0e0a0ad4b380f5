import { textIn } from '#client/chat/incoming/copy.ts'
import { type IncomingShare, pendingIncomingShares } from '#client/core/shares/incomingShares.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { createDialog } from '#client/ui/kit/createDialog.ts'

const openIncomingShare = createDialog<{ share: IncomingShare; onEnd: () => void }>(
  () => import('#client/chat/incoming/IncomingShareDialog.tsx'),
)

const asked = new Set<string>()
/** The share of which the open question is. */
let asking: string | undefined

/** Asks where the things are to go that somebody has shared from other applications, one after the other. */
function askForNext() {
  const share = pendingIncomingShares().find(({ id }) => !asked.has(id))
  if (!share || asking) return
  asked.add(share.id)
  asking = share.id
  const onEnd = () => {
    asking = undefined
    askForNext()
  }
  openIncomingShare({ share, onEnd })
}

/**
 * Why the service worker could not keep what was shared, as the address says to which it has led the person. By now they may be
 * elsewhere: the browser still knows with which one the page began.
 */
function tellOfFailure() {
  const [began] = performance.getEntriesByType('navigation')
  const problem = new URL(began?.name ?? location.href).searchParams.get('incomingShareError')
  if (!problem) return
  const t = textIn()
  toast({
    variant: 'destructive',
    title: t('What you shared did not arrive'),
    description:
      problem === 'limit'
        ? t('Up to 10 files fit, of 250 MB each and 500 MB together.')
        : t('The device could not keep it. Please share it again.'),
  })
}

export function followIncomingShares() {
  tellOfFailure()
  askForNext()
  window.addEventListener('ririda:incoming-shares', askForNext)
  return () => {
    window.removeEventListener('ririda:incoming-shares', askForNext)
    if (asking) asked.delete(asking) // whoever signs in again is asked anew
    asking = undefined
  }
}

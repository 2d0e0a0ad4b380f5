/*
 * Decides what a signed-in person sees in the portal of one workspace. enterPortal tells which
 * pages they have joined and which invitations wait, while a preview of the link tells whose
 * address it was meant for. From these come the invitations, a notice that the link is for
 * somebody else, the proof of an address, or the sections of the chosen page. Joining and live
 * changes both lead back to a new read of enterPortal.
 */
import { useEffect, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useSignOut } from '#client/account/shared/useSignOut.tsx'
import { emitEntityChange } from '#client/core/data/changes.ts'
import { invalidateAllReads } from '#client/core/data/readInvalidation.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { followChannel } from '#client/core/live/followChannel.ts'
import { clearCapturedPortalInvitation } from '#client/core/navigation/portalLinks.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/crm/portal/copy.ts'
import { enterPortal, joinPortal, previewPortalInvite } from '#client/crm/portal/data.ts'
import { EmailProof } from '#client/crm/portal/EmailProof.tsx'
import { PortalFrame } from '#client/crm/portal/PortalFrame.tsx'
import { PortalSections } from '#client/crm/portal/PortalSections.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { RequestRecovery } from '#client/ui/requests/RequestRecovery.tsx'

/** What customers send. Also after their access has ended, they can ask what has come of it. */
const portalRequests = { PORTAL_TICKET: true, PORTAL_REPLY: true, PORTAL_ACCEPT: true, PORTAL_PANEL_DECISION: true }

interface PortalEntranceProps {
  workspaceId: string
  /** Of the link by which somebody came. */
  token: string
}

/** What somebody who is signed in finds: their page, an invitation, or why there is none. */
export function PortalEntrance({ workspaceId: workspace_id, token }: PortalEntranceProps) {
  const t = useText()
  const { user } = useAuth()
  const signOut = useSignOut()
  const [address, setAddress] = useSearchParams()
  const { answer, error, reload } = useAnswer(
    () => enterPortal({ workspace_id, __fresh: true }),
    ({ entity }) => entity === 'PortalPrincipal',
    token, // whoever comes by another link may have been invited since
  )
  /** For whom the link is. */
  const link = useAnswer(
    async () => (token ? previewPortalInvite({ workspace_id, token }).catch(() => undefined) : undefined) ?? null,
    undefined,
    token,
  )
  /** Whoever came by the link of somebody else goes to their own page. */
  const [goesOn, setGoesOn] = useState(false)
  // An id while that invitation is being joined, a problem after it failed, and empty otherwise.
  const [joining, setJoining] = useState<{ id?: string; problem?: unknown }>({})
  // Empty defaults let the hooks below run before the first answer; the early return has to wait
  // until after them, as hooks must run in the same order on every render.
  const { name = '', joined = [], invites = [], isUnverified = false } = answer ?? {}
  // The address only expresses a wish. With pages a and b joined, ?customer=b opens b, while an
  // unknown id or none opens a.
  const chosen = joined.find(({ id }) => id === address.get('customer')) ?? joined[0]
  const principal_id = chosen?.id
  // Follows the chosen page live. What followChannel returns is handed to React as the cleanup, so
  // the old channel is left when the workspace or page changes.
  useEffect(() => {
    if (!principal_id) return
    const readAgain = () => {
      invalidateAllReads() // else an answer that is on its way would do, though it was given before the change
      // This is the entity the enterPortal read above listens for, so the entrance itself is read
      // again and notices when access has ended. It runs on entering the channel too, since
      // something may have changed between the first read and that moment.
      emitEntityChange('PortalPrincipal', 'updated', null, principal_id)
    }
    return followChannel('/portal', {
      enter: 'portal:watch',
      about: { workspace_id, principal_id },
      event: 'portal:changed',
      onEvent: readAgain,
      onEnter: readAgain,
    })
  }, [workspace_id, principal_id])

  if (!answer) return error ? <ErrorNotice error={error} onRetry={reload} /> : <PageLoader fullscreen />
  // No token or a failed preview leaves no answer, and then the link is not held to be for
  // somebody else. Otherwise the two addresses must match exactly, unless the person chose to go
  // on to their own page.
  const isForOther = !goesOn && !!link.answer && link.answer.email !== user?.email
  // Replaces the whole query of the address, not just the customer.
  const choose = (customer: string) => setAddress({ customer })
  async function join(invite_id: string) {
    // Also removes the problem of an earlier attempt, as it is shown under each invitation.
    setJoining({ id: invite_id })
    try {
      const { principal_id } = await joinPortal({ workspace_id, invite_id })
      // Only after joining has worked: if it fails, the captured invitation is still there for
      // another try.
      clearCapturedPortalInvitation()
      // The new page is chosen before the read that will list it. Until that answer comes, the
      // first joined page, if there is one, stands in.
      choose(principal_id)
      reload()
      setJoining({})
    } catch (problem) {
      // Leaves out the id, so the button is no longer busy and can be pressed again.
      setJoining({ problem })
    }
  }

  // Invitations stand above everything else, even for somebody who has a page already. A link for
  // another address hides the sections until the person goes on, which is offered only if they
  // have a page. The proof of the address or the notice that nothing is open comes only when there
  // is neither page nor invitation. The key on PortalSections starts it afresh for each page, so
  // no state passes from one customer to another.
  return (
    <PortalFrame name={name || link.answer?.name} joined={joined} chosen={principal_id} choose={choose}>
      <RequestRecovery
        workspace={workspace_id}
        families={portalRequests}
        label={t('Check your unconfirmed request')}
        className="portal-requests"
      >
        {t('Check this request before submitting again. Its message stays out of browser storage.')}
      </RequestRecovery>
      {invites.map(({ id, label }) => (
        <section key={id} className="portal-door">
          <h1>{t('Your page at {0}', name)}</h1>
          <p>
            <bdi>{label}</bdi>
          </p>
          <p className="text-muted">
            {t('You will find here what they share with you. They see that you have joined.')}
          </p>
          <ErrorNotice error={joining.problem} />
          <Button size="lg" busy={joining.id === id} onClick={() => void join(id)}>
            {t('Join')}
          </Button>
        </section>
      ))}
      {isForOther ? (
        <section className="portal-door">
          <h1>{t('This invitation is for another address')}</h1>
          <p className="text-muted">
            {t('You are signed in as')} <bdi>{user?.email}</bdi>
          </p>
          <Button size="lg" onClick={() => void signOut()}>
            {t('Sign in with another account')}
          </Button>
          {principal_id && (
            <Button size="lg" variant="outline" onClick={() => setGoesOn(true)}>
              {t('Your page at {0}', name)}
            </Button>
          )}
        </section>
      ) : (
        !principal_id &&
        !invites.length &&
        (isUnverified ? (
          <EmailProof onDone={reload} />
        ) : (
          <section className="portal-door">
            <h1>{t('Nothing is open to you here')}</h1>
            <p className="text-muted">
              {t('Ask whoever you know there for an invitation to this address:')} <bdi>{user?.email}</bdi>
            </p>
            <Button size="lg" variant="outline" onClick={() => void signOut()}>
              {t('Sign in with another account')}
            </Button>
          </section>
        ))
      )}
      {principal_id && !isForOther && (
        <PortalSections key={principal_id} place={{ workspace_id, principal_id }} isAlone={!invites.length} />
      )}
    </PortalFrame>
  )
}

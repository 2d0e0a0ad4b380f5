/*
 * Lists the people who have joined a customer's portal and the invitations to it, and lets an
 * editor invite or revoke. Both lists come from the record store under the same search, and
 * revocations of both kinds go through one governed write. A new invitation comes back from the
 * dialog through showLink, which keeps its link in component state alone, so the link is gone when
 * the component unmounts.
 */
import '#client/crm/portal/staff.css'
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { useProfiles } from '#client/crm/customers/shared/useProfiles.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/portal/copy.ts'
import { revokePortalAccess, revokePortalInvite } from '#client/crm/portal/data.ts'
import { InviteDialog } from '#client/crm/portal/InviteDialog.tsx'
import { RevokeButton } from '#client/crm/portal/shared/RevokeButton.tsx'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import type { RecordOf } from '#common/core/records.ts'

/**
 * An invitation counts as past from the very instant it expires. A date that cannot be parsed
 * gives NaN, for which the comparison is false, so it counts as not past.
 */
const isPast = (instant: string) => Date.parse(instant) <= Date.now()

/** Who may open the customer's own page, and who was invited to it. */
export default function PortalInvitations({ customer, canEdit }: CustomerSectionProps) {
  const t = useText()
  // The search covers the ids of all the profiles that useProfiles returns for this customer, so
  // what was given to another of them is listed here too.
  const customer_id = useProfiles(customer).profiles.map(({ id }) => id)
  // Without the right to edit the search is null instead of the hooks being skipped, since React
  // needs the same hooks in the same order at every render. Otherwise both lists load newest
  // first, 20 at a time.
  const search = canEdit ? ({ query: { customer_id }, sort: '-created_date', limit: 20 } as const) : null
  const invites = useRecords('PortalInvite', search)
  const principals = useRecords('PortalPrincipal', search)
  // Shared by the rows of both lists: while it is locked, every revoke button is disabled, and one
  // GovernanceStatus above the list reports on whichever revocation was started.
  const revoking = useGovernanceWrite('PORTAL_REVOKE', customer.id)
  const [isInviting, setIsInviting] = useState(false)
  // Has three states. Undefined means there is nothing to show, an object with an address shows
  // the link to copy, and an object without one shows the notice that the secret cannot be
  // recovered.
  const [link, setLink] = useState<{ address?: string; isCopied?: boolean }>()
  // Has to stay below the hooks above, or their number would change when canEdit does.
  if (!canEdit) return null
  // One notice serves both lists, and the error of the invitations goes first when both have
  // failed.
  const error = invites.error ?? principals.error

  // Called by the dialog once an invitation is made. The token sits behind the #, a part of the
  // address that browsers do not send to the server when the page is requested; the portal page
  // reads it there. Without a token the address stays empty and path goes unused. Setting a whole
  // new object also drops isCopied, so the button offers to copy again for each new link.
  function showLink(token?: string) {
    const path = `/CustomerPortal/${encodeURIComponent(customer.workspace_id ?? '')}#invite=${token}`
    setLink({ address: token && window.location.origin + path })
  }
  // The order of the checks decides. Revoked wins over joined, and joined over expired: an
  // invitation taken on Monday that would have expired on Tuesday still reads as joined on
  // Wednesday, and once it is revoked it reads as revoked.
  const stateOf = ({ revoked_at, consumed_at, expires_at }: RecordOf<'PortalInvite'>) => {
    if (revoked_at) return t('Invitation revoked')
    if (consumed_at) return t('Invitation joined')
    return isPast(expires_at) ? t('Invitation expired') : t('Waiting for account verification')
  }
  return (
    <RecordBlock
      title={t('Customer portal access')}
      isDaily // acceptance links, tickets and surveys lead here first
      isWaiting={!invites.records.length && invites.isLoading}
      count={principals.records.filter(({ revoked_at }) => !revoked_at).length}
      actions={
        <Button size="sm" variant="ghost" onClick={() => setIsInviting(true)}>
          {t('Invite customer')}
        </Button>
      }
    >
      <ErrorNotice
        error={error}
        onRetry={() => {
          // Both are reloaded, because the notice shows one error even when both lists have
          // failed.
          invites.reload()
          principals.reload()
        }}
      />
      {link?.address && (
        <Notice
          tone="success"
          action={
            <Button
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- the link is shown only once, and may be out of sight
              autoFocus
              variant="link"
              onClick={() =>
                void writeClipboardText(link.address!).then(
                  () => setLink({ ...link, isCopied: true }),
                  () => {}, // the link beside it is still there
                )
              }
            >
              {link.isCopied ? t('Link copied') : t('Copy invitation link')}
            </Button>
          }
        >
          {t('This link is available once. Share it with the intended account. No message was sent automatically.')}{' '}
          <a href={link.address} target="_blank" rel="noreferrer">
            {t('Open customer invitation')}
          </a>
        </Notice>
      )}
      {link && !link.address && (
        <Notice>
          {t(
            'After a lost acknowledgement, check the original receipt. Its secret cannot be recovered; revoke the saved invitation and create a replacement.',
          )}
        </Notice>
      )}
      <GovernanceStatus write={revoking} />
      <ul className="portal-people">
        {principals.records.map(({ id, label, email, revoked_at }) => (
          <li key={id}>
            <div>
              <bdi>{label}</bdi>
              <small>
                <bdi>{email}</bdi>
              </small>
            </div>
            <span>{revoked_at ? t('Access revoked') : t('Customer account joined')}</span>
            {!revoked_at && (
              <RevokeButton
                label={t('Revoke this customer access')}
                name={`${label} · ${email}`}
                consequence={t('They can no longer open the customer page.')}
                disabled={revoking.isLocked}
                revoke={() => void revoking.run(revokePortalAccess, { principal_id: id }, label)}
              />
            )}
          </li>
        ))}
        {invites.records.map(invite => {
          // The date to show follows the same precedence as stateOf. One taken on the 3rd and
          // revoked on the 5th shows the 5th. One that is neither has no settled date, so the row
          // falls back to expires_at and puts the expiry label before it, also when that instant
          // has passed.
          const settled_at = invite.revoked_at ?? invite.consumed_at
          return (
            <li key={invite.id}>
              <div>
                <bdi>{invite.label}</bdi>
                <small>
                  <bdi>{invite.email}</bdi> · {!settled_at && `${t('Expires')}: `}
                  <CrmTime value={settled_at ?? invite.expires_at} />
                </small>
              </div>
              <span>{stateOf(invite)}</span>
              {!invite.revoked_at && (
                <RevokeButton
                  label={t('Revoke this invitation and its access')}
                  name={`${invite.label} · ${invite.email}`}
                  consequence={t('They can no longer open the customer page.')}
                  disabled={revoking.isLocked}
                  revoke={() => {
                    // The link on show may belong to the invitation being revoked, so it is taken
                    // away before the request starts and does not come back if the request fails.
                    setLink(undefined)
                    void revoking.run(revokePortalInvite, { invite_id: invite.id }, invite.label)
                  }}
                />
              )}
            </li>
          )
        })}
      </ul>
      {(invites.hasMore || principals.hasMore) && (
        <Button
          size="sm"
          variant="ghost"
          onClick={() => {
            // The lists are paged separately, so one can be complete while the other still has
            // more; only those with more are asked.
            if (invites.hasMore) invites.loadMore()
            if (principals.hasMore) principals.loadMore()
          }}
        >
          {t('Show more')}
        </Button>
      )}
      {isInviting && (
        <InviteDialog
          customer={customer}
          email={customer.contact_points?.find(({ kind }) => kind === 'EMAIL')?.value ?? ''}
          onInvited={showLink}
          onClose={() => setIsInviting(false)}
        />
      )}
    </RecordBlock>
  )
}

/*
 * Shows one support grant as a list item, with its withdrawal and, for the colleague it names, a
 * look into the approved panel data. The state is worked out from the grant at each render and
 * decides which scopes, buttons and data appear. Provider data is asked for after a click, because
 * the part that reads it is mounted only then. It is unmounted again when reading is no longer
 * allowed, whatever the click had opened.
 */
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/messaging/panel-support/copy.ts'
import { readApprovedPanel, withdrawPanelSupport } from '#client/crm/messaging/panel-support/data.ts'
import { useSupportWords } from '#client/crm/messaging/panel-support/useSupportWords.ts'
import { PanelBalance } from '#client/crm/messaging/panels/PanelBalance.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { endOfSupport, supportStateAt } from '#common/crm/messaging/panel-support/records.ts'

interface SupportGrantProps {
  grant: RecordOf<'PanelSupportGrant'>
  /** The account can be opened. */
  isReady: boolean
  /**
   * Gates withdrawing, not reading: somebody who may edit but is not the named colleague gets no
   * button for the panel data.
   */
  canEdit: boolean
}

/** What one colleague may read of the customer's panel, or has asked for. */
export function SupportGrant({ grant, isReady, canEdit }: SupportGrantProps) {
  const t = useText()
  const { user } = useAuth()
  const person = usePersonOf()
  const { scopes, states } = useSupportWords()
  // Holds the wish to see the data, not the right to it. Both are checked below, so a grant that
  // stops being active takes the data off the screen even while this is still true.
  const [isShown, setIsShown] = useState(false)
  const withdrawing = useGovernanceWrite('PANEL_SUPPORT', grant.id)
  useMinute() // it ends by itself
  // Taken afresh at each render and not from a stored field, since time alone can change it
  // without any write to the grant.
  const state = supportStateAt(grant)
  const { id: grant_id, outwardLabel, grantee_email, reason } = grant
  // Three things must hold together: the grant is active now, it names the signed-in user, and the
  // account can be opened. A colleague who looks at somebody else's grant sees its facts but no
  // button to read.
  const mayRead = state === 'ACTIVE' && grantee_email === user?.email && isReady
  // An active grant lists what was approved, any other state what was requested. If both scopes
  // were asked for and READ_BALANCE alone was approved, the line names both while pending and just
  // the balance once active. The row of buttons is left out when it would be empty, and as mayRead
  // implies ACTIVE, withdrawing is offered for pending and active grants alone.
  return (
    <li className="grid gap-sm">
      <div>
        <h4 className="font-medium">
          <bdi>{outwardLabel}</bdi>
        </h4>
        <p>
          <bdi>{reason}</bdi>
        </p>
        <p className="type-caption text-muted">
          {joinFacts([
            person(grantee_email).name,
            states[state],
            ...(state === 'ACTIVE' ? grant.approvedScopes : grant.requestedScopes).map(scope => scopes[scope]),
          ])}
          {' · '}
          <CrmTime value={endOfSupport(grant)} />
        </p>
      </div>
      {(mayRead || (canEdit && (state === 'PENDING' || state === 'ACTIVE'))) && (
        <div className="flex flex-wrap gap-sm">
          {mayRead && !isShown && (
            <Button size="sm" variant="secondary" onClick={() => setIsShown(true)}>
              {t('Read approved panel data')}
            </Button>
          )}
          {canEdit && (
            <Button
              size="sm"
              variant="ghost"
              disabled={withdrawing.isLocked}
              onClick={() => void withdrawing.run(withdrawPanelSupport, { grant_id }, outwardLabel)}
            >
              {t('Withdraw this support request')}
            </Button>
          )}
        </div>
      )}
      <GovernanceStatus write={withdrawing} />
      {mayRead && isShown && <ApprovedPanelData grant_id={grant_id} onClose={() => setIsShown(false)} />}
    </li>
  )
}

/**
 * Kinds of records whose change can alter what may be read. The answer below is tied to these, so
 * that a change to one of them counts against what is already on the screen.
 */
const decisive = new Set(['PanelSupportGrant', 'PanelSupportBinding', 'PortalPrincipal', 'CrmServiceAccount'])

/** What the provider says now. It goes as soon as the customer ends that. */
function ApprovedPanelData({ grant_id, onClose }: { grant_id: string; onClose: () => void }) {
  const t = useText()
  const { scopes } = useSupportWords()
  const { answer, error, reload } = useAnswer(
    () => readApprovedPanel({ grant_id }),
    ({ entity }) => decisive.has(entity),
    grant_id,
  )
  // The error is checked before the answer, so that a failed reading replaces the balance and
  // lines instead of leaving earlier ones beside it.
  if (error) return <Notice onRetry={reload}>{t('Current approved provider access unavailable.')}</Notice>
  if (!answer) return <WaitingRows className="h-row" count={2} />
  // Balance and lines may each be missing from the answer, and a missing one gets no row. The time
  // of the check is shown in either case.
  const { balance, senderLines, checkedAt } = answer
  return (
    <section className="grid gap-xs" aria-label={t('Current approved provider data')}>
      {balance && (
        <p>
          {scopes.READ_BALANCE}: <PanelBalance balance={balance} />
        </p>
      )}
      {senderLines && (
        <p>
          {scopes.READ_LINES}: <bdi dir="ltr">{senderLines.join(' · ')}</bdi>
        </p>
      )}
      <p className="type-caption text-muted">
        <CrmTime value={checkedAt} />
      </p>
      <Button size="sm" variant="ghost" className="self-start justify-self-start" onClick={onClose}>
        {t('Hide')}
      </Button>
    </section>
  )
}

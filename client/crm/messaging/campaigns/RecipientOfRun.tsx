/*
 * Draws one recipient of a run as a row: name, destination, variant, state with notes, and time.
 * Whether somebody was left out or has a message decides most of it, and that is worked out once
 * from state and reason.
 */
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { useCampaignWords } from '#client/crm/messaging/campaigns/useCampaignWords.ts'
import type { RecipientRow } from '#client/crm/messaging/campaigns/useRunRecipients.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import type { CampaignChannel } from '#common/crm/messaging/campaigns/records.ts'

interface RecipientOfRunProps {
  recipient: RecipientRow
  channel: CampaignChannel
}

/** Somebody in a run: where it went, and what became of it. */
export function RecipientOfRun({ recipient, channel }: RecipientOfRunProps) {
  const t = useText()
  const { stateLabel, reasonText } = useCampaignWords(channel)
  const { customerName, destination, contactOwner, reason, state, changed_at, problem, variant } = recipient
  const { answered_at, opted_out_at, reported } = recipient
  // A reason counts only while there is no state. With state null and a reason, the row says it
  // was excluded; with neither, it reads as QUEUED; with UNKNOWN and a reason, the state is shown
  // and the reason is not.
  const isOut = !state && !!reason
  // Conditions that do not hold leave falsy values, which the filter removes so that no empty note
  // is drawn. Several notes can apply at once, and they keep this order.
  const notes = [
    problem && <bdi key="problem">{problem}</bdi>,
    isOut && reasonText(reason),
    state === 'UNKNOWN' && t('Not sent again'),
    answered_at && t('Answered'),
    opted_out_at && t('Opted out'),
    reported && t('Unverified report observation: {0}', reported),
  ].filter(Boolean)
  return (
    <li className="run-recipient">
      <WorkspaceMark workspace={{ name: customerName }} />
      <bdi className="run-recipient-name">{customerName}</bdi>
      <span className="run-recipient-place">
        {destination ? <bdi dir="ltr">{destination}</bdi> : isOut && t('No exact contact selected')}
        {contactOwner && <bdi> {contactOwner}</bdi>}
      </span>
      <span className="variant-mark" data-empty={!variant || undefined}>
        {variant}
      </span>
      <span className="run-recipient-state" data-state={state ?? undefined}>
        {isOut ? t('Excluded before queueing') : stateLabel(state ?? 'QUEUED')}
        {notes.map((note, at) => (
          <small key={at}>{note}</small>
        ))}
      </span>
      <span className="run-recipient-time">{state && changed_at && <CrmTime value={changed_at} />}</span>
    </li>
  )
}

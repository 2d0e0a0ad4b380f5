/*
 * Lists those in a run who will receive the campaign, and lets those who may edit take somebody
 * out. RecipientList does the reading and searching; this gives it the group to ask for, the count
 * and the look of a row. Whoever is excluded here can be restored from LeftOut.
 */
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { excludeRecipient } from '#client/crm/messaging/campaigns/data.ts'
import { RecipientList } from '#client/crm/messaging/campaigns/RecipientList.tsx'
import { RecipientName } from '#client/crm/messaging/campaigns/RecipientName.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { RiridaMinus } from '#client/ui/icons/RiridaMinus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface RecipientRowsProps {
  run: RecordOf<'CrmCampaignRun'>
  canEdit: boolean
  view: CampaignView
}

/** Those who will get a campaign as it is now. */
export function RecipientRows({ run, canEdit, view }: RecipientRowsProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  // Sends isExcluded true for this one run. Nothing is removed from the rows by hand, and if the
  // call fails a message names the person who stays.
  const exclude = (id: number, name: string) =>
    attempt(() => excludeRecipient({ run_id: run.id, recipient_id: id, isExcluded: true }), {
      failed: t('“{0}” stays as it was', name),
    })
  // The count is taken from QUEUED in the run, or 0 when that is missing, and not from the rows
  // loaded so far. The fourth column depends on the channel: the number of parts for SMS, the
  // variant otherwise.
  return (
    <RecipientList
      run_id={run.id}
      asked={{ group: 'GOES' }}
      title={t('Will receive it')}
      count={run.counts.QUEUED ?? 0}
      empty={t('Nobody yet.')}
    >
      {row => (
        <li key={row.id} className="campaign-recipient">
          <WorkspaceMark workspace={{ id: row.canonicalCustomerId, name: row.customerName }} />
          <RecipientName row={row} />
          <bdi dir="ltr">{row.destination}</bdi>
          <span>{view.channel === 'SMS' ? row.parts && decimal(String(row.parts)) : row.variant}</span>
          {canEdit && (
            <RiridaIconButton
              label={t('Exclude “{0}”', row.customerName)}
              onClick={() => void exclude(row.id, row.customerName)}
            >
              <RiridaMinus size={16} />
            </RiridaIconButton>
          )}
        </li>
      )}
    </RecipientList>
  )
}

import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { shareCampaign } from '#client/crm/messaging/campaigns/data.ts'
import { ColleaguesNotice, GrantFields, OwnerFields } from '#client/crm/records/shared/people/PeopleFields.tsx'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'

interface CampaignAccessDialogProps {
  campaign: RecordOf<'CrmCampaign'>
  onClose: () => void
}

/** Who has a campaign, and which colleagues read or edit it. Only those who may send campaigns find it at all. */
export default function CampaignAccessDialog({ campaign, onClose }: CampaignAccessDialogProps) {
  const t = useText()
  const { id: campaign_id, record_revision: revision, name, owner_email } = campaign
  const { team_id = null, reader_emails = [], editor_emails = [] } = campaign
  const draft = useCrmDraft(
    'CRM_CAMPAIGN',
    { owner_email, team_id, reader_emails, editor_emails },
    `ACCESS ${campaign_id}`,
  )
  const { fields, replace, request } = draft
  return (
    <DraftDialog
      title={t('Campaign access')}
      description={t('Sharing this campaign does not grant access to private audience cases or incoming messages.')}
      saveLabel={t('Save explicit access')}
      canSave={draft.isChanged}
      draft={draft}
      save={() => request.send(shareCampaign, { campaign_id, revision, ...fields }, name)}
      onClose={onClose}
      className="rd-dialog--long"
    >
      <CrmCurrentVersionNotice draft={draft} />
      <ColleaguesNotice />
      <OwnerFields saved={owner_email} value={fields} onChange={replace} />
      <div className="grid gap-sm">
        <span className="rd-label">{t('Explicit workspace user grants')}</span>
        <GrantFields owner_email={fields.owner_email} value={fields} onChange={replace} />
      </div>
    </DraftDialog>
  )
}

import { useNavigate } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/records/editor/copy.ts'
import { RecordFields } from '#client/crm/records/editor/RecordFields.tsx'
import { neededFor, toSaved, toTyped } from '#client/crm/records/editor/typedRecord.ts'
import { convertLead } from '#client/crm/records/shared/data.ts'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { TeamOfNew } from '#client/crm/records/shared/people/TeamOfNew.tsx'
import { useOnlyTeam } from '#client/crm/records/shared/people/useOnlyTeam.ts'
import { useRecordLevels } from '#client/crm/records/shared/useRecordLevel.ts'
import { useUsualDeal } from '#client/crm/records/shared/useUsualDeal.ts'
import { MissingForStage } from '#client/crm/sales/shared/MissingForStage.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'

/** Asks for what a deal has and a lead lacks. */
export default function LeadConversion({ record_id, onClose }: { record_id: string; onClose: () => void }) {
  const t = useText()
  const navigate = useNavigate()
  const { record: lead } = useRecord('CrmRecord', record_id)
  const usual = useUsualDeal()
  const onlyTeam = useOnlyTeam(lead?.owner_email)
  const levelOf = useRecordLevels()
  const canShare = !!lead && levelOf(lead).canShare
  const { teams, isLoading, error } = useMemberDirectory()
  // The team of the lead may have been deleted since, which nobody knows before the teams are there.
  const hasTeam = isLoading || error || teams.some(({ id }) => id === lead?.team_id)
  const team = (hasTeam && lead?.team_id) || onlyTeam
  const saved = { ...toTyped('DEAL', { ...usual, title: lead?.title }), team_id: team }
  const draft = useCrmDraft('CRM_RECORD', saved, `${record_id}:deal`)
  const { customer_id: _, team_id, ...typed } = draft.fields
  const { title, stage_id } = typed
  const known = useFields('DEAL')

  async function save() {
    const deal = await draft.request.send(
      convertLead,
      {
        record_id,
        revision: lead!.record_revision,
        ...toSaved(typed, known, neededFor('DEAL')),
        stage_id,
        // Whoever only edits the lead leaves it to the team that has it.
        team_id: canShare ? team_id : undefined,
      },
      title,
    )
    void navigate(createPageUrl('CRM', { section: 'deals', record: deal.id }))
  }
  return (
    <DraftDialog
      title={t('Convert to deal')}
      description={t('The lead stays with its history, and its people go on with the deal.')}
      saveLabel={t('Convert to deal')}
      canSave={!!lead && !!title.trim() && !!stage_id}
      className="md:w-[520px]"
      draft={draft}
      save={save}
      onClose={onClose}
      wayOn={problem => <MissingForStage problem={problem} />}
    >
      <RecordFields kind="DEAL" isNew values={draft.fields} onChange={draft.replace} without="customer_id" />
      {canShare && <TeamOfNew value={team_id} onChange={team => draft.update('team_id', team)} />}
    </DraftDialog>
  )
}

import { useNavigate } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/records/editor/copy.ts'
import { DealFields } from '#client/crm/records/editor/RecordFields.tsx'
import { toSaved, toTyped } from '#client/crm/records/editor/typedRecord.ts'
import { useUsualDeal } from '#client/crm/records/editor/useUsualDeal.ts'
import { convertLead } from '#client/crm/records/shared/data.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'

/** Asks for what a deal has and a lead lacks. */
export default function LeadConversion({ record_id, onClose }: { record_id: string; onClose: () => void }) {
  const t = useText()
  const navigate = useNavigate()
  const { record: lead } = useRecord('CrmRecord', record_id)
  const usual = useUsualDeal()
  const draft = useCrmDraft('CRM_RECORD', toTyped('DEAL', { ...usual, title: lead?.title }), `${record_id}:deal`)
  const { title, stage_id, amount, currency, expected_close } = draft.fields

  async function save() {
    const asked = toSaved({ title, stage_id, amount, currency, expected_close })
    const deal = await draft.request.send(
      convertLead,
      { record_id, revision: lead!.record_revision, ...asked, stage_id },
      title,
    )
    void navigate(createPageUrl('CRM', { section: 'deals', record: deal.id }))
  }
  return (
    <FormDialog
      title={t('Convert to deal')}
      description={t('The lead stays with its history, and its people go on with the deal.')}
      saveLabel={t('Convert to deal')}
      canSave={!!lead && !!title.trim() && !!stage_id}
      className="md:w-[520px]"
      request={draft.request}
      save={save}
      onClose={onClose}
    >
      <div className="grid gap-lg md:grid-cols-2">
        <FormField label={t('Title')} className="md:col-span-2">
          <Input
            dir="auto"
            maxLength={200}
            value={title}
            onChange={event => draft.update('title', event.target.value)}
          />
        </FormField>
        <DealFields fields={draft.fields} onChange={draft.replace} />
      </div>
    </FormDialog>
  )
}

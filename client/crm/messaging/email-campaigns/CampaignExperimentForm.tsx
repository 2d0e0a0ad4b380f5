import { useTemplateVersions } from '#client/crm/messaging/campaigns/useTemplateVersions.ts'
import { useText } from '#client/crm/messaging/email-campaigns/copy.ts'
import { saveCampaignExperiment } from '#client/crm/messaging/email-campaigns/data.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { DraftFooter } from '#client/ui/requests/DraftFooter.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { type CampaignExperiment, PERCENT_RANGE } from '#common/crm/messaging/email-campaigns/records.ts'

interface CampaignExperimentFormProps {
  campaign: RecordOf<'CrmCampaign'>
  canEdit: boolean
}

/** Two texts of which each customer gets one, to see which of them does better. */
export function CampaignExperimentForm({ campaign, canEdit }: CampaignExperimentFormProps) {
  const t = useText()
  const { id: campaign_id, name, purpose, template_version_id, experiment, record_revision: revision } = campaign
  const saved = {
    variantA: experiment?.variantA ?? template_version_id,
    variantB: experiment?.variantB ?? '',
    percentA: (experiment?.percentA ?? 50) as number | null,
  }
  const draft = useCrmDraft('CAMPAIGN_EXPERIMENT', saved, campaign_id)
  const { variantA, variantB, percentA } = draft.fields
  const { versions } = useTemplateVersions('CrmEmailTemplate', {
    chosen: [saved.variantA, saved.variantB].filter(Boolean),
    purpose,
  })
  const isInRange = percentA !== null && percentA >= PERCENT_RANGE.min && percentA <= PERCENT_RANGE.max
  const isWhole = !!variantB && variantA !== variantB && isInRange
  const save = (chosen: CampaignExperiment | null) =>
    draft.run(saveCampaignExperiment, { campaign_id, revision, experiment: chosen }, name)
  const options = versions.map(({ id, label }) => [id, label] as const)
  return (
    <form
      className="grid gap-md"
      aria-label={t('Two versions')}
      onSubmit={event => {
        event.preventDefault()
        if (isWhole) void save({ variantA, variantB, percentA })
      }}
    >
      <h3 className="type-h3">{t('Two versions')}</h3>
      <p className="type-caption text-muted">
        {t(
          'Variants keep the same consent and suppression checks. Allocation remains stable for the reviewed experiment.',
        )}
      </p>
      <fieldset disabled={!canEdit || draft.isLocked} className="grid gap-md">
        <ChoiceField
          label={t('Original variant {0}', 'A')}
          value={variantA}
          onChange={id => draft.update('variantA', id)}
          options={options}
          placeholder={t('Choose template version')}
        />
        <ChoiceField
          label={t('Original variant {0}', 'B')}
          value={variantB}
          onChange={id => draft.update('variantB', id)}
          options={options}
          placeholder={t('Choose template version')}
        />
        <FormField
          label={t('Percent allocated to A')}
          error={percentA !== null && !isInRange ? t('From 10 to 90.') : undefined}
        >
          <WholeNumberInput isField max={99} value={percentA} onChange={percent => draft.update('percentA', percent)} />
        </FormField>
      </fieldset>
      {canEdit && (
        <>
          {experiment && !draft.isChanged && !draft.request.open && (
            <Button type="button" variant="ghost" size="sm" className="justify-self-end" onClick={() => save(null)}>
              {t('Send one version again')}
            </Button>
          )}
          <DraftFooter draft={draft} saveLabel={t('Save reviewed split')} canSave={isWhole && draft.isChanged} />
        </>
      )}
    </form>
  )
}

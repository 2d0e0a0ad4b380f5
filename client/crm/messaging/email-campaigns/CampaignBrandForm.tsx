import { useText } from '#client/crm/messaging/email-campaigns/copy.ts'
import { saveCampaignBrand } from '#client/crm/messaging/email-campaigns/data.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftFooter } from '#client/ui/requests/DraftFooter.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'

interface CampaignBrandFormProps {
  campaign: RecordOf<'CrmCampaign'>
  canEdit: boolean
}

const isPage = (text: string) => !text || (/^https?:\/\/\S+$/i.test(text) && URL.canParse(text))

/** In whose name the emails of a campaign are written, and what stands below them. */
export function CampaignBrandForm({ campaign, canEdit }: CampaignBrandFormProps) {
  const t = useText()
  const { id: campaign_id, brand, record_revision: revision } = campaign
  const saved = { name: brand?.name ?? '', website: brand?.website ?? '', signature: brand?.signature ?? '' }
  const draft = useCrmDraft('CAMPAIGN_BRAND', saved, campaign_id)
  const { name, website, signature } = draft.fields
  const address = website.trim()
  const isWhole = !!name.trim() && isPage(address)
  return (
    <form
      className="grid gap-md"
      aria-label={t('Campaign brand')}
      onSubmit={event => {
        event.preventDefault()
        const typed = { name, website: address, signature }
        if (isWhole) void draft.run(saveCampaignBrand, { campaign_id, revision, brand: typed }, campaign.name)
      }}
    >
      <h3 className="type-h3">{t('Campaign brand')}</h3>
      <fieldset disabled={!canEdit || draft.isLocked} className="grid gap-md">
        <FormField label={t('Brand name')}>
          <Input dir="auto" maxLength={120} value={name} onChange={event => draft.update('name', event.target.value)} />
        </FormField>
        <FormField
          label={t('Brand website')}
          error={isPage(address) ? undefined : t('Enter a whole address, such as https://example.com.')}
        >
          <Input
            dir="ltr"
            inputMode="url"
            maxLength={1000}
            value={website}
            onChange={event => draft.update('website', event.target.value)}
          />
        </FormField>
        <FormField label={t('Accessible plain-text signature')}>
          <Textarea
            rows={4}
            maxLength={1000}
            value={signature}
            onChange={event => draft.update('signature', event.target.value)}
          />
        </FormField>
      </fieldset>
      {canEdit && (
        <DraftFooter draft={draft} saveLabel={t('Save campaign brand')} canSave={isWhole && draft.isChanged} />
      )}
    </form>
  )
}

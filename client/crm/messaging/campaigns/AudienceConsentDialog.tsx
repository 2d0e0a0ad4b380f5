import { useState } from 'react'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { noteAudienceConsent, reviewAudience } from '#client/crm/messaging/campaigns/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface AudienceConsentDialogProps {
  run: RecordOf<'CrmCampaignRun'>
  onClose: () => void
}

/** Notes of all at once that they have agreed, and looks again who gets the campaign. */
export default function AudienceConsentDialog({ run, onClose }: AudienceConsentDialogProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const [evidence, setEvidence] = useState('')
  async function save() {
    await noteAudienceConsent({ run_id: run.id, evidence })
    // It is noted, whatever becomes of the review.
    await attempt(() => reviewAudience({ campaign_id: run.campaign_id }), {
      failed: t('Their consent is noted, but the audience was not checked again'),
    })
  }
  return (
    <FormDialog
      title={t('Note that they have agreed')}
      description={t(
        'This is noted for up to {0} customers, and only for this kind of message. Whoever has opted out still gets none. What somebody has noted on a customer’s own page holds, and is changed there.',
        decimal(String(run.counts.CONSENT_REQUIRED ?? 0)),
      )}
      saveLabel={t('Save')}
      canSave={!!evidence.trim()}
      save={save}
      onClose={onClose}
    >
      <FormField label={t('When and how did they agree?')}>
        <Textarea
          dir="auto"
          rows={4}
          maxLength={4000}
          value={evidence}
          onChange={({ target }) => setEvidence(target.value)}
        />
      </FormField>
    </FormDialog>
  )
}

import { useTemplateVersions } from '#client/crm/messaging/campaigns/useTemplateVersions.ts'
import { useText } from '#client/crm/messaging/texts/copy.ts'
import { savePattern } from '#client/crm/messaging/texts/data.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { messageTemplateVariables } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import type { DeliveryMode } from '#common/crm/messaging/texts/records.ts'
import { SMS_PROVIDERS } from '#common/usage/smsPanels.ts'

interface PatternFormProps {
  panel: RecordOf<'SmsPanel'>
  current?: RecordOf<'SmsPattern'>
  onClose: () => void
}

/** Says under which id a provider has approved a template, and what he wants to know for its gaps. */
export default function PatternForm({ panel, current, onClose }: PatternFormProps) {
  const t = useText()
  const hasOwn = panel.provider === 'FARAPAYAMAK'
  const { voice: canSpeak } = SMS_PROVIDERS[panel.provider]
  const draft = useCrmDraft(
    'CRM_CONFIGURATION',
    {
      template_version_id: current?.template_version_id ?? '',
      providerPatternId: current?.providerPatternId ?? '',
      senderLine: current?.senderLine ?? panel.allowedSenderLines[0] ?? '',
      variables: (current?.variables ?? []).join(', '),
      deliveryMode: current?.deliveryMode ?? ((hasOwn ? 'PROVIDER_PATTERN' : 'NATIVE_TEXT_PROJECTION') as DeliveryMode),
      evidence: current?.evidence ?? '',
    },
    `PATTERN ${current?.id ?? panel.id}`,
  )
  const { template_version_id, providerPatternId, senderLine, variables, deliveryMode, evidence } = draft.fields
  const isSpoken = deliveryMode === 'PROVIDER_VOICE'
  const { versions } = useTemplateVersions('CrmMessageTemplate', {
    chosen: template_version_id ? [template_version_id] : [],
  })
  const names = variables
    .split(/[\s,،]+/)
    .filter(Boolean)
    .map(name => messageTemplateVariables.find(each => each === name))
  const isKnown = !names.includes(undefined)
  function save() {
    const known = current && { id: current.id, revision: current.record_revision }
    const typed = {
      template_version_id,
      senderLine,
      deliveryMode,
      panel_id: panel.id,
      providerPatternId: isSpoken ? '' : providerPatternId.trim(),
      variables: isSpoken ? [] : names.filter(name => name !== undefined),
      evidence: evidence.trim(),
    }
    return draft.request.send(savePattern, { ...known, ...typed }, panel.name)
  }
  return (
    <DraftDialog
      title={current ? t('Edit pattern') : t('Add a pattern')}
      saveLabel={t('Save')}
      canSave={
        !!template_version_id &&
        !!senderLine &&
        !!evidence.trim() &&
        (isSpoken || (!!providerPatternId.trim() && isKnown))
      }
      draft={draft}
      save={save}
      onClose={onClose}
    >
      <ChoiceField
        label={t('Shared template version')}
        value={template_version_id}
        onChange={id => draft.update('template_version_id', id)}
        options={versions.map(({ id, label }) => [id, label] as const)}
        placeholder={t('Choose template version')}
      />
      <ChoiceField
        label={t('Sender line')}
        value={senderLine}
        onChange={line => draft.update('senderLine', line)}
        options={panel.allowedSenderLines.map(line => [line, `\u2066${line}\u2069`] as const)}
        placeholder={t('Choose a sender')}
      />
      {hasOwn && (
        <ChoiceField
          label={t('How it leaves')}
          value={deliveryMode}
          onChange={mode => draft.update('deliveryMode', mode)}
          options={[
            ['PROVIDER_PATTERN', t('The provider fills in its own text')],
            ['NATIVE_TEXT_PROJECTION', t('Our text itself')],
            ...(canSpeak ? ([['PROVIDER_VOICE', t('Read aloud on the phone')]] as const) : []),
          ]}
        />
      )}
      {!isSpoken && (
        <FormField label={t('Id of the pattern at the provider')}>
          <Input
            dir="ltr"
            maxLength={100}
            value={providerPatternId}
            onChange={event => draft.update('providerPatternId', event.target.value)}
          />
        </FormField>
      )}
      {deliveryMode === 'PROVIDER_PATTERN' && (
        <FormField
          label={t('What stands in its gaps, in their order')}
          hint={`\u2066${messageTemplateVariables.join(', ')}\u2069`}
          error={isKnown ? undefined : t('Use these names alone.')}
        >
          <Input dir="ltr" value={variables} onChange={event => draft.update('variables', event.target.value)} />
        </FormField>
      )}
      <FormField label={isSpoken ? t('Reason') : t('How you know that it is approved')}>
        <Textarea
          rows={2}
          dir="auto"
          maxLength={4000}
          value={evidence}
          onChange={event => draft.update('evidence', event.target.value)}
        />
      </FormField>
    </DraftDialog>
  )
}

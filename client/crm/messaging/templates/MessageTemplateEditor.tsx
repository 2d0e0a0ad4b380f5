import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { useText } from '#client/crm/messaging/templates/copy.ts'
import { saveMessageTemplate } from '#client/crm/messaging/templates/data.ts'
import { SmsEstimate } from '#client/crm/messaging/templates/SmsEstimate.tsx'
import { TemplateFields } from '#client/crm/messaging/templates/TemplateFields.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface MessageTemplateEditorProps {
  /** Missing for a new one. */
  template?: RecordOf<'CrmMessageTemplate'>
  onClose: () => void
}

/** Writes a template. Each time it is saved, one more version of it is there, and the ones before stay as they are. */
export default function MessageTemplateEditor({ template, onClose }: MessageTemplateEditorProps) {
  const t = useText()
  const { language } = useLanguage()
  const definition = useDefinition(
    'CrmMessageTemplate',
    template,
    now => ({
      purpose: now?.purpose ?? 'SERVICE',
      locale: now?.locale ?? language,
      body: now?.body ?? '',
    }),
    'CrmMessageTemplateVersion',
  )
  const { request, fields, replace } = definition
  const { purpose, locale, body } = fields
  return (
    <DefinitionDialog
      title={template ? t('Message template') : t('New template')}
      definition={{ ...definition, publishing: undefined }} // there are no drafts: what is saved counts
      isKeyGiven
      nameLabel={t('Template name')}
      saveLabel={t('Publish new version')}
      canSave={!!body.trim() && !!locale.trim()}
      save={input => request.send(saveMessageTemplate, { ...input, purpose, locale, body }, input.name)}
      onClose={onClose}
    >
      <TemplateFields isNew={!template} fields={fields} replace={replace} />
      <SmsEstimate body={body} />
    </DefinitionDialog>
  )
}

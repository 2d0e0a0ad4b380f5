import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { useText } from '#client/crm/messaging/templates/copy.ts'
import { saveEmailTemplate } from '#client/crm/messaging/templates/data.ts'
import { TemplateFields } from '#client/crm/messaging/templates/TemplateFields.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface EmailTemplateEditorProps {
  /** Missing for a new one. */
  template?: RecordOf<'CrmEmailTemplate'>
  onClose: () => void
}

/** Writes what campaigns send by email. A campaign goes by one version, whatever is saved later. */
export default function EmailTemplateEditor({ template, onClose }: EmailTemplateEditorProps) {
  const t = useText()
  const { language } = useLanguage()
  const definition = useDefinition(
    'CrmEmailTemplate',
    template,
    now => ({
      purpose: now?.purpose ?? 'MARKETING',
      locale: now?.locale ?? language,
      subject: now?.subject ?? '',
      body: now?.body ?? '',
    }),
    'CrmEmailTemplateVersion',
  )
  const { request, fields, replace } = definition
  const { purpose, locale, subject, body } = fields
  return (
    <DefinitionDialog
      title={template ? t('Edit email template') : t('New email template')}
      definition={{ ...definition, publishing: undefined }} // there are no drafts: what is saved counts
      isKeyGiven
      nameLabel={t('Template name')}
      saveLabel={t('Save version')}
      canSave={!!body.trim() && !!locale.trim() && !!subject.trim()}
      save={input => request.send(saveEmailTemplate, { ...input, purpose, locale, subject, body }, input.name)}
      onClose={onClose}
    >
      <TemplateFields isNew={!template} fields={fields} replace={replace} />
    </DefinitionDialog>
  )
}

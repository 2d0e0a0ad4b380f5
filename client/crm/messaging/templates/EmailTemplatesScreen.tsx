import { useText } from '#client/crm/messaging/templates/copy.ts'
import { openEmailTemplateEditor } from '#client/crm/messaging/templates/data.ts'
import { TemplateList } from '#client/crm/messaging/templates/TemplateList.tsx'

export default function EmailTemplatesScreen() {
  const t = useText()
  return (
    <TemplateList
      kind="CrmEmailTemplate"
      title={t('Email templates')}
      description={t('Preserved subjects and messages for reviewed customer email.')}
      invitation={t('Write what your next email campaign says. Each campaign keeps the version that it began with.')}
      addLabel={t('New email template')}
      searchLabel={t('Search email templates')}
      openEditor={openEmailTemplateEditor}
    />
  )
}

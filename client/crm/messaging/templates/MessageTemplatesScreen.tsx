/*
 * Shows the list of message templates by giving the shared TemplateList its record kind, its texts
 * and the editor to open. Reading, searching and permission checks happen in that list, so a
 * change made there affects other kinds of template too.
 */
import { useText } from '#client/crm/messaging/templates/copy.ts'
import { openTemplateEditor } from '#client/crm/messaging/templates/data.ts'
import { TemplateList } from '#client/crm/messaging/templates/TemplateList.tsx'

export default function MessageTemplatesScreen() {
  const t = useText()
  return (
    <TemplateList
      kind="CrmMessageTemplate"
      title={t('Message templates')}
      description={t('Reusable text for replies and campaigns, with preserved versions.')}
      invitation={t(
        'Write once what you answer again and again. It is offered wherever somebody writes to a customer.',
      )}
      addLabel={t('New template')}
      searchLabel={t('Search templates')}
      openEditor={openTemplateEditor}
    />
  )
}

import type { textIn } from '#client/automations/trial/copy.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import { type AutomationNameMaps, nameIn, personIn } from '#common/automations/sentences/nameMaps.ts'

const MOST_CHIPS = 4

/** What a rule would reach outside of its task, in a few words. */
export function testActionChips(
  actions: readonly AutomationAction[],
  names: AutomationNameMaps,
  t: ReturnType<typeof textIn>,
) {
  return actions
    .flatMap(({ type, params }) => {
      const text = (name: string) => (typeof params[name] === 'string' ? params[name] : '')
      const channel = nameIn(names.channelNameById, text('channelId'))
      switch (type) {
        case 'send_chat_message':
          return [{ label: t('Chat'), value: text('channelName') || channel || t('Chat destination') }]
        case 'create_reminder':
          return [{ label: t('Reminder'), value: text('title') || t('Reminder') }]
        case 'request_form_response': {
          const form = text('formLabel') || nameIn(names.formNameById, text('formId')) || t('Form')
          const person = text('emailLabel') || personIn(names, text('email')) || t('someone')
          return [{ label: t('Form request'), value: `${form} -> ${person}` }]
        }
        case 'create_doc_linked':
        case 'attach_doc_to_task':
          return [{ label: t('Doc'), value: text('title') || text('docId') || t('Task doc') }]
        case 'share_clip_to_target':
          return [{ label: t('Clip'), value: [text('targetType') || t('task'), channel].filter(Boolean).join(' · ') }]
        default:
          return []
      }
    })
    .slice(0, MOST_CHIPS)
}

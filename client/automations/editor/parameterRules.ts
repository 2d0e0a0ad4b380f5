import type { ActionType } from '#common/automations/catalogue/actions.ts'

type Params = Readonly<Record<string, unknown>>

/** Parameters that only matter with certain values of others. Where nothing is said, they are always asked for. */
const wanted: Readonly<Record<string, (params: Params) => boolean>> = {
  'create_task.listId': ({ personalList }) => !personalList,
  'apply_task_template.listId': ({ personalList }) => !personalList,
  'assign_people.emails': ({ source }) => (source || 'selected') === 'selected',
  'assign_people.fieldKey': ({ source }) => source === 'custom_field',
  'update_custom_field.value': ({ fieldKey, valueSource }) => !!fieldKey && valueSource !== 'field',
  'update_custom_field.valueFieldKey': ({ valueSource }) => valueSource === 'field',
  'share_clip_to_target.channelId': ({ targetType }) => targetType === 'channel',
}

export const isWanted = (type: string, name: string, params: Params) => wanted[`${type}.${name}`]?.(params) ?? true

/** What may stay empty: the step then does what people expect of it. */
const optional = new Set<`${ActionType}.${string}`>([
  'create_task.templateId',
  'notify_people.message',
  'request_approval.title',
  'request_form_response.title',
  'create_reminder.title',
  'reply_in_thread.messageId',
  'attach_clip_to_message.clipId',
  'attach_clip_to_message.message',
  'share_clip_to_target.clipId',
  'create_checklist.checklistText',
  'create_doc_linked.docId',
  'attach_doc_to_task.title',
  'create_linked_task.listId',
])

export const isOptional = (type: string, name: string) => optional.has(`${type as ActionType}.${name}`)

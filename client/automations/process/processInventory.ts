import { flattenActions } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import { textIn } from '#common/automations/process/copy.ts'
import type { Language } from '#common/core/text/language.ts'
import { type FormSchema, formSchemaElements, isLayoutField } from '#common/forms/schema.ts'

interface Inventory {
  name: string
  forms: readonly { schema: FormSchema; listId?: string }[]
  actions: readonly AutomationAction[]
  lists: readonly { id: string; name?: string | null }[]
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** All that belongs to a process, one thing a line, in its own language: its diagram is printed with it. */
export function processInventory({ name, forms, actions, lists }: Inventory, language: Language) {
  const t = textIn(language)
  const listName = (id: unknown) => lists.find(list => list.id === id)?.name || t('Choose a list')
  const kinds: Record<string, string> = {
    create_task: t('Task on execution'),
    request_approval: t('Approval'),
    request_form_response: t('Form recipient'),
  }
  return [
    `${t('Automation rule')}: ${name || forms[0]?.schema.title || '…'}`,
    ...forms.flatMap(({ schema, listId }) => {
      const fields = formSchemaElements(schema).filter(({ type }) => !isLayoutField(type))
      return [
        `${t('Form')}: ${schema.title} · ${t('{0} fields', fields.length)} · ${listName(listId)}`,
        ...fields.map(({ label, required }) => `   ${label}${required ? ' *' : ''}`),
      ]
    }),
    ...flattenActions(actions).flatMap(({ type, params }) => {
      if (type === 'branch') return []
      const detail = type === 'create_task' ? listName(params.listId) : textOf(params.email) || t('Choose a person')
      return [`${kinds[type] ?? type}: ${textOf(params.title) || '…'} · ${detail}`]
    }),
  ]
}

import { useMemo } from 'react'
import type { AutomationOption } from '#client/automations/shared/AutomationChoice.tsx'
import type { FieldChoice } from '#client/automations/shared/AutomationFieldValueInput.tsx'
import { useCrmNames } from '#client/automations/shared/useCrmNames.ts'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useTaskPriorityCatalog } from '#client/core/tasks/useTaskPriorities.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { useTaskTypes } from '#client/ui/status/useTaskTypes.tsx'
import { sortCustomFields } from '#common/fields/customFields.ts'
import { answerFactsOf } from '#common/forms/answerFacts.ts'
import { amountField } from '#common/forms/schema.ts'

const everything = { limit: 5000 }

interface Named {
  id: string
  name?: string | null
  title?: string | null
}

const toOptions = (records: readonly Named[]): AutomationOption[] =>
  records
    .map(({ id, name, title }) => ({ value: id, label: name || title || id }))
    .toSorted((one, other) => one.label.localeCompare(other.label))

/** What a workspace has that rules can name. It follows what others change. */
export function useEditorChoices(workspaceId: string) {
  const options = { workspaceId, isWhole: true }
  const { spaces, lists } = usePlaces(workspaceId)
  const { records: forms } = useRecords('Form', everything, options)
  const { records: docs } = useRecords('Doc', { projection: 'doc_list', limit: 500 }, options)
  const { records: roles } = useRecords('Role', everything, options)
  const { records: templates } = useRecords('TaskTemplate', { sort: '-created_date' }, options)
  const { records: fields } = useRecords('CustomField', { sort: 'order', limit: 500 }, options)
  const { conversations } = useConversations()
  const nameOf = useConversationName()
  const { members, error: membersError } = useMemberDirectory(workspaceId)
  const priorityCatalog = useTaskPriorityCatalog(workspaceId)
  const { options: types } = useTaskTypes(workspaceId)
  const crm = useCrmNames(workspaceId)

  const channels = conversations
    .filter(
      ({ workspace_id, type, channel_kind }) =>
        workspace_id === workspaceId && type !== 'DM' && channel_kind !== 'SUBJECT',
    )
    .map(channel => ({ id: channel.id, name: nameOf(channel) }))

  const records = useMemo(
    () => ({
      spaces,
      lists,
      listOptions: toOptions(lists).map(option => {
        const list = lists.find(({ id }) => id === option.value)
        const space = spaces.find(({ id }) => id === list?.space_id)
        return space ? { ...option, label: `${space.name} › ${option.label}` } : option
      }),
      spaceOptions: toOptions(spaces),
      formOptions: toOptions(forms),
      formsWithAmount: forms.flatMap(({ id, schema_json }) => (amountField(schema_json) ? [id] : [])),
      answersByForm: Object.fromEntries(forms.map(({ id, schema_json }) => [id, answerFactsOf(id, schema_json)])),
      docOptions: toOptions(docs),
      roleOptions: toOptions(roles),
      templateOptions: templates.map(({ id, name }) => ({ value: id, label: name })),
      fieldChoices: toFieldChoices(fields),
    }),
    [spaces, lists, forms, docs, roles, templates, fields],
  )
  return {
    ...records,
    roles,
    crm,
    workspaceId,
    channelOptions: toOptions(channels),
    members,
    membersError,
    priorityCatalog,
    taskTypeOptions: types.map(({ value, name }) => ({ value, label: name })),
  }
}

export type EditorChoices = ReturnType<typeof useEditorChoices>

/** A field that several places have under one key is one field for a rule. */
function toFieldChoices(fields: Parameters<typeof sortCustomFields<FieldChoice['record']>>[0]): FieldChoice[] {
  const byKey = new Map<string, FieldChoice>()
  for (const record of sortCustomFields(fields)) {
    const value = record.key || record.id
    const { name: label, field_type: type, options = [] } = record
    const known = byKey.get(value)
    if (!known) byKey.set(value, { value, label, type, options, record })
    else if (known.type === type) known.options = [...new Set([...known.options, ...options])]
  }
  return [...byKey.values()]
}

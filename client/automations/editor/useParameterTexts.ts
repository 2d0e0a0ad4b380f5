import { useText } from '#client/automations/editor/copy.ts'
import type { AutomationOption } from '#client/automations/shared/AutomationChoice.tsx'

/** What people read of the parameters of a step. */
export function useParameterTexts(type: string) {
  const t = useText()
  const labels: Readonly<Record<string, string>> = {
    address: t('Address'),
    channel: t('Channel'),
    channelId: t('Choose a channel'),
    checklistText: t('Items'),
    clipId: t('Clip ID'),
    comment: t('Comment'),
    confirmTrash: t('Matching tasks move to Trash'),
    date: t('Choose a date'),
    days: t('Days'),
    description: t('Description'),
    docId: t('Choose a document'),
    email: t('Choose person'),
    emails: t('Choose people'),
    emailsText: t('Choose people'),
    fieldKey: t('Custom field'),
    formId: t('Choose a form'),
    hours: t('Hours'),
    itemsText: t('Items'),
    listId: t('Choose a list'),
    message: t('Message'),
    messageId: t('Message ID'),
    minutes: t('Minutes'),
    mode: type === 'link_task' ? t('Relationship') : t('How to apply it'),
    operation: t('How to update assignees'),
    personalList: t('Personal List'),
    priority: t('Priority'),
    progress: t('Progress'),
    project: t('Project'),
    prompt: type === 'ai_gate' ? t('Condition in your own words') : t('What AI should do'),
    repository: t('Repository'),
    source: t('People source'),
    spaceId: t('Choose a space'),
    status: t('Choose status'),
    subject: t('Subject'),
    tag: t('Tag'),
    tagsText: t('Tags'),
    targetType: t('Share with'),
    taskId: t('Choose a task'),
    taskType: t('Task type'),
    team: t('Team'),
    templateId: t('Template'),
    title: t('Title'),
    titlesText: t('Subtasks'),
    url: t('Address'),
    value: t('Value'),
    valueFieldKey: t('Choose the field to copy.'),
    valueSource: t('Value from'),
    waitForResponse: t('Wait for the answer'),
  }
  const options: Readonly<Record<string, AutomationOption[] | undefined>> = {
    'apply_template_to_task.mode': [
      { value: 'fill', label: t('Fill in what is empty') },
      { value: 'replace', label: t('Replace what is there') },
    ],
    'link_task.mode': [
      { value: 'RELATED', label: t('Related to') },
      { value: 'WAITING_ON', label: t('Waiting on') },
      { value: 'BLOCKING', label: t('Blocking') },
    ],
    'assign_people.operation': [
      { value: 'replace', label: t('Replace assignees') },
      { value: 'add', label: t('Add assignees') },
      { value: 'remove', label: t('Remove assignees') },
    ],
    'assign_people.source': [
      { value: 'selected', label: t('Selected people') },
      { value: 'creator', label: t('Creator') },
      { value: 'followers', label: t('Followers') },
      { value: 'actor', label: t('Whoever caused it') },
      { value: 'initiator', label: t('Whoever began it') },
      { value: 'custom_field', label: t('People in a custom field') },
    ],
    'update_custom_field.valueSource': [
      { value: 'literal', label: t('Specific value') },
      { value: 'field', label: t('Another field') },
    ],
    'share_clip_to_target.targetType': [
      { value: 'task', label: t('Task') },
      { value: 'channel', label: t('Channel') },
    ],
  }
  const units: Readonly<Record<string, string>> = {
    days: t('days'),
    hours: t('hours'),
    minutes: t('minutes'),
    progress: t('%'),
  }
  return {
    labelOf: (name: string) => labels[name] ?? name,
    optionsOf: (name: string) => options[`${type}.${name}`] ?? [],
    unitOf: (name: string) => units[name],
    /** People are assigned from fields that hold people. */
    fieldTypesOf: (name: string) => (type === 'assign_people' && name === 'fieldKey' ? ['people'] : undefined),
  }
}

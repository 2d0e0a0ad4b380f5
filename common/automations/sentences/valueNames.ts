import type { ParameterKind } from '#common/automations/catalogue/featureRules.ts'
import { type AutomationNameMaps, nameIn, personIn } from '#common/automations/sentences/nameMaps.ts'
import type { Language } from '#common/core/text/language.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'
import { describeTaskPriority, isBuiltInPriority, normalizePriorityValue } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { taskTypeLabel } from '#common/tasks/types/taskTypes.ts'

export const statusName = (value: string, language: Language) => localizedStatusLabel(value, language)

/** What a value is called, with what it holds: an id, an address or a word that rules store. */
export function valueName(
  kind: ParameterKind | undefined,
  value: string,
  language: Language,
  names: AutomationNameMaps,
): string {
  switch (kind) {
    case 'status':
      return statusName(value, language)
    case 'priority':
      return isBuiltInPriority(normalizePriorityValue(value))
        ? describeTaskPriority(value, language).label
        : nameIn(names.priorityNameByValue, value)
    case 'taskType':
      return taskTypeLabel(value, language, [])
    case 'person':
    case 'people':
      return personIn(names, value)
    case 'senderLine':
    case 'mailbox':
      return value.split(' ').at(-1)!
    case 'recordState': {
      const status = recordStatusLabel(value, language)
      return status === value ? nameIn(names.stageNameById, value) : status
    }
  }
  const maps: Partial<Record<ParameterKind, AutomationNameMaps[keyof AutomationNameMaps]>> = {
    list: names.listNameById,
    space: names.spaceNameById,
    channel: names.channelNameById,
    form: names.formNameById,
    role: names.roleNameById,
    template: names.templateNameById,
    field: names.fieldNameByKey,
    stage: names.stageNameById,
    queue: names.queueNameById,
    lifecycle: names.lifecycleNameById,
    territory: names.territoryNameById,
    property: names.propertyNameByKey,
  }
  return kind && kind in maps ? nameIn(maps[kind], value) : value
}

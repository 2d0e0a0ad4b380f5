import { callable } from '#client/core/data/serverFunctions.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/crm/records/shared/fields/copy.ts'
import { useOwnFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { formerOptions } from '#common/crm/properties/functions.ts'
import type { PropertyTarget } from '#common/crm/properties/records.ts'
import type { CrmField } from '#common/crm/records/fields.ts'

const { formerOptions: readFormer } = callable({ formerOptions })

/** What lists and conditions can ask for: all that people choose in forms, and options that went since and still stand somewhere. */
export function useFilterOptions(target: PropertyTarget) {
  const t = useText()
  const { optionsOf } = useFieldWords()
  const hasOptions = useOwnFields(target).some(({ options }) => options)
  const { answer: former } = useAnswer(
    async (): Promise<Record<string, string[]>> => (hasOptions ? readFormer({ target, __fresh: true }) : {}),
    ({ entity }) => entity === 'CrmProperty',
    `${target} ${hasOptions}`,
  )
  return (field: CrmField): readonly (readonly [value: string, label: string])[] => [
    ...optionsOf(field),
    ...(former?.[field.name] ?? []).map(option => [option, t('Former option: {0}', option)] as const),
  ]
}

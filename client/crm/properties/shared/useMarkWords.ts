import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { readMark } from '#common/crm/properties/ownField.ts'
import type { FieldKind } from '#common/crm/records/fields.ts'

/** Says to what somebody has limited a list by a field of the workspace: "Region: North". */
export function useMarkWords(kind: FieldKind) {
  const { titleOf, textOf } = useFieldWords()
  const fields = useFields(kind)
  return (mark: string) => {
    const { name, option } = readMark(mark)
    const field = fields.find(each => each.name === name)
    return field && `${titleOf(field)}: ${textOf(field, option)}`
  }
}

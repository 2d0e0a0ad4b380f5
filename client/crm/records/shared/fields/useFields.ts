import { type CrmField, type FieldKind, fieldsOf } from '#common/crm/records/fields.ts'

/** The fields of a kind that the person may see. Forms, lists and pages of the CRM go by these. */
export const useFields = (kind: FieldKind): readonly CrmField[] => fieldsOf(kind)

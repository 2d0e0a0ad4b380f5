import { type CrmField, fieldsOf } from '#common/crm/records/fields.ts'
import { SECTION_RECORD_KINDS } from '#common/crm/records/records.ts'

/** Charts that people have made call it so. */
const nameOf = ({ name }: CrmField) => (name === 'stage_id' ? 'stage' : name)

/** By what charts can group the records of each section. What becomes of a deal is said by its stage. */
const groupsOf = (section: keyof typeof SECTION_RECORD_KINDS) =>
  fieldsOf(SECTION_RECORD_KINDS[section]).filter(
    ({ uses, type, partOf }) =>
      uses.includes('figures') && type !== 'day' && type !== 'instant' && partOf !== 'stage_id',
  )
const sections = Object.keys(SECTION_RECORD_KINDS) as (keyof typeof SECTION_RECORD_KINDS)[]

export const chartMeasures = Object.fromEntries(sections.map(section => [section, groupsOf(section).map(nameOf)]))
export const chartGroups = Object.fromEntries(
  sections.flatMap(groupsOf).map(field => [nameOf(field), { field: field.name, title: field.title }]),
)

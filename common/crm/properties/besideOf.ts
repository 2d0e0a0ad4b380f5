import type { Language } from '#common/core/text/language.ts'
import { sayWords, type Words } from '#common/core/text/words.ts'
import { type CrmField, fieldTitle } from '#common/crm/records/fields.ts'

const holders: Readonly<Record<string, Words>> = {
  CUSTOMER: ['Customer', 'مشتری', 'Müşteri'],
  RECORD: ['Record', 'پرونده', 'Kayıt'],
  PRODUCT: ['Product', 'محصول', 'Ürün'],
}

interface CustomObject {
  id: string
  name: string
  labelFa?: string
}

/** What is written beside such properties, where several stand together: to what each belongs, and its code if two would still be alike. */
export function besideOf(fields: readonly CrmField[], objects: readonly CustomObject[], language: Language) {
  const holderOf = ({ own }: CrmField) => {
    const target = own!.schema.target
    const { name = '', labelFa } = objects.find(({ id }) => id === target) ?? {}
    return sayWords(holders[target] ?? [name, labelFa || name, name], language)
  }
  const saidOf = (field: CrmField) => `${fieldTitle(field, language)} ${field.own!.schema.target}`
  const said = fields.map(saidOf)
  return (field: CrmField) => {
    const isAlike = said.indexOf(saidOf(field)) !== said.lastIndexOf(saidOf(field))
    return [holderOf(field), isAlike && field.name.replace(/^own_/, '')].filter(Boolean).join(' · ')
  }
}

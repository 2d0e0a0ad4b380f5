import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FieldText } from '#client/crm/records/shared/fields/FieldText.tsx'
import type { SourceColumn } from '#common/crm/imports/sourceColumns.ts'
import { productKindLabel } from '#common/crm/products/productKindLabel.ts'

interface ColumnTextProps {
  column: SourceColumn
  value: unknown
  /** Of an amount. */
  currency?: string
}

/** What a cell says, as people will read it once it is stored. */
export function ColumnText({ column: { name, title, type, own }, value, currency }: ColumnTextProps) {
  const { language } = useLanguage()
  if (value === 'GOODS' || value === 'SERVICE') return productKindLabel(value, language)
  return <FieldText field={{ name, title, type, own, uses: [] }} value={value} currency={currency} />
}

/*
 * Gathers the sections of record pages at build time, sorts them once by `order`, and picks those
 * that suit a record.
 */
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import type { RecordSection, RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Every Something.record.ts, wherever it lies. */
const files = import.meta.glob<RecordSection>('../../../**/*.record.ts', { import: 'default', eager: true })

const sections = Object.values(files)
  .toSorted((one, other) => one.order - other.order)
  .map(({ load, ...section }) => ({ ...section, Section: lazyPage<RecordSectionProps>(load, section.key) }))

/**
 * A section that names no `kinds` suits every kind, and one without `isThere` is never held back
 * by it.
 */
export const recordSectionsOf = (record: RecordOf<'CrmRecord'>) =>
  sections.filter(({ kinds, isThere }) => (kinds?.includes(record.kind) ?? true) && (isThere?.(record) ?? true))

import type { RecordOf } from '#common/core/records.ts'
import type { RegistrationRecordState } from '#common/office/functions.ts'
import type { NumberedKind } from '#common/office/numberedKinds.ts'
import { issuedNumber } from '#common/office/registration.ts'
import type { Reading } from '#server/core/feature.ts'
import type { NumberedRecords } from '#server/office/shared/numberedRecord.ts'

/** The official numbers of a record that somebody may read, and what can be done about them. */
export async function readRegistrationState<K extends NumberedKind>(
  record: RecordOf<K>,
  entity: K,
  { readFields, subjectOf }: Pick<NumberedRecords<K>, 'readFields' | 'subjectOf'>,
  c: Reading,
): Promise<RegistrationRecordState> {
  const query = { record_id: record.id, entity }
  const [entries, fields] = await Promise.all([
    c.asSystem.list('OfficialRegistration', { query, sort: 'issued_at' }),
    readFields(record, c),
  ])
  return {
    registrations: entries.map(({ seriesId, number, issued_at, field_id, subject, reason }) => ({
      seriesId,
      number,
      issued_at,
      field_id,
      subject,
      reason,
    })),
    record_updated_at: record.updated_date,
    is_waiting: fields.some(({ value, registration }) => registration?.trigger === 'finalize' && !issuedNumber(value)),
    subject: subjectOf?.(record) ?? null,
  }
}

import type { Patch, RecordOf } from '#common/core/records.ts'
import type { RegistrationRecordState } from '#common/office/functions.ts'
import type { NumberedKind } from '#common/office/numberedKinds.ts'
import type { ChosenSeries, RegistrationSettings } from '#common/office/registration.ts'
import type { Changing, Reading } from '#server/core/feature.ts'

/** A field that holds an official number, or will. */
export interface NumberField {
  id: string
  registration?: RegistrationSettings
  value: unknown
}

/** What is special about the official numbers of one kind of record. */
export interface NumberedRecords<K extends NumberedKind> {
  /** What each of these is called in the register. */
  namesOf: (records: RecordOf<K>[], c: Reading) => Promise<string[]> | string[]
  /** Changes a record by what `changeOf` makes of it as it is now, if the caller may register it. */
  change: (c: Changing, id: string, changeOf: (record: RecordOf<K>) => Promise<Patch<K>>) => Promise<RecordOf<K>>
  readFields: (record: RecordOf<K>, c: Reading) => Promise<NumberField[]> | NumberField[]
  /** Of kinds that hold other things too: whether this one can have an older number, and has none yet. */
  canTakeNumber?: (record: RecordOf<K>) => boolean
  /** It was finalized already: its numbers need not wait for that. */
  isFinal: (record: RecordOf<K>) => boolean
  /** How it keeps new numbers, and what its fields hold from now on. */
  keep: (
    record: RecordOf<K>,
    entries: RecordOf<'OfficialRegistration'>[],
    values: Record<string, ChosenSeries>,
  ) => Patch<K>
  /** What somebody must have seen of a record who corrects it. */
  subjectOf?: (record: RecordOf<K>) => RegistrationRecordState['subject']
  /** Makes another record in its place, and locks this one. */
  correct?: (c: Changing, id: string, correction: { revision: number; reason: string }) => Promise<{ id: string }>
}

import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { HistoricalReferenceRow, ImportReview } from '#common/office/historicalReferences.ts'
import type { NumberedKind } from '#common/office/numberedKinds.ts'
import type { NumberingSeries, SeriesDraft, SeriesPreview } from '#common/office/numbering.ts'
import type { ServerAvailability } from '#common/office/registration.ts'
import type { OrganizationState, UnitDraft } from '#common/office/units.ts'

// The organization of a workspace: its chart, its numbering series and its register.

export interface InWorkspace {
  workspace_id: string
}

/** Who is asked again must not get an older answer: people edit what they see. */
const fresh = { staleIfError: false }

export const readOrganization = read<(input: InWorkspace) => OrganizationState>(fresh)

/** For the owner. `revision` is that of the configuration which they saw. */
export const configureOrganization =
  change<
    (input: InWorkspace & { revision: number; enabled: boolean; head_email: string }) => OrganizationState['config']
  >()

export const saveProcedure = change<(input: InWorkspace & { instructions: string }) => OrganizationState['config']>()

/** `base` is the `record_revision` of the unit that somebody has edited. */
export const saveUnit = change<(input: InWorkspace & { unit: UnitDraft; base?: string }) => { id: string }>()

/** Shows the chart to everybody as it is now. */
export const publishChart = change<(input: InWorkspace) => { published_at: string }>()

export const listSeries = read<(input: InWorkspace) => NumberingSeries[]>(fresh)

/** What the edited series would give out next, or why it can not be saved. */
export const previewSeries = read<(input: InWorkspace & { series: SeriesDraft }) => SeriesPreview>({ isDirect: true })

/** `reason` says why an existing series is changed. */
export const saveSeries = change<(input: InWorkspace & { series: SeriesDraft; reason: string }) => { id: string }>()

export const organizationHistory = read<(input: InWorkspace) => RecordOf<'OrganizationEvent'>[]>(fresh)

export interface RegisteredReference {
  id: string
  number: string
  seriesId: string
  issued_at: string
  issued_by: string
  entity: string
  record_id: string
  /** What the record is called, for those who may see it. */
  title?: string
  /** What it was registered as, for them alone too. */
  subject?: string
  /** It does not hold any more. Those who may see the record read why. */
  voided?: { reason?: string }
  provenance?: string
}

/** The newest numbers first, in parts: `cursor` leads to the next. */
export const searchRegistry = read<
  (input: InWorkspace & { search: string; cursor?: string }) => {
    items: RegisteredReference[]
    cursor: string
  }
>(fresh)

/**
 * Takes in numbers that are older than the register. Without `apply` it only reviews them, and answers a `review` with which
 * the same rows can then be imported.
 */
export const importHistorical = change<
  (
    input: InWorkspace & {
      rows: HistoricalReferenceRow[]
      reason: string
      apply: boolean
      review?: string
    },
  ) => ImportReview
>({ isRead: ({ apply }) => !apply, cooldownMs: 0 })

/** Which series the caller may use now. */
export const registrationAvailability = read<(input: InWorkspace) => ServerAvailability>(fresh)

export interface Registration {
  seriesId: string
  number: string
  issued_at: string
  /** The field of the record for which it was given out, if it was for one. */
  field_id?: string
  /** As what, and why somebody has registered it by hand. */
  subject?: string
  reason?: string
}

export interface RegistrationRecordState {
  /** The official numbers of a record, the oldest first. */
  registrations: Registration[]
  /** When the record was last changed. Whoever registers it says which state they saw. */
  record_updated_at: string
  /** Some of its fields wait for a number until it is formally finalized. */
  is_waiting: boolean
  /**
   * Of what can be corrected: the revision that somebody has seen who does so, the record that this one corrects, and the one
   * that corrects this.
   */
  subject: { revision: number; corrects?: string | null; corrected_by?: string | null } | null
}

export const readRegistration = read<(input: { entity: NumberedKind; id: string }) => RegistrationRecordState>({
  ...fresh,
  isDirect: true,
})

/**
 * Gives a record official numbers: `series_ids` says from which series, or `selections` for each of its fields that hold such a
 * number. A field that waits for a number of a series gets it either way.
 */
export const registerRecord = change<
  (input: {
    entity: NumberedKind
    id: string
    expected_updated_at: string
    series_ids?: string[]
    selections?: Record<string, string>
    /** Also fields get their number that wait until the record is formally finalized. */
    finalize?: boolean
    metadata?: { subject?: string; reason?: string }
  }) => RegistrationRecordState & { record: RecordOf<NumberedKind> }
>({ cooldownMs: 0 })

/** Puts another record in the place of one that has official numbers, and which nobody changes from then on. */
export const correctRecord = change<
  (input: { entity: NumberedKind; id: string; revision: number; reason: string }) => {
    entity: NumberedKind
    id: string
  }
>({ cooldownMs: 0 })

import type { Language } from '#common/core/text/language.ts'

/** A name in the language in which it was given, and in others. */
export interface LocalizedNames {
  primary: Language
  translations: { [language in Language]?: string }
}

/** A department, or any other part of the organization. */
export interface OrganizationUnitRecord {
  /** In the unit's primary language. */
  name: string
  /** The Persian name of units that have no `localizedNames`. */
  nameFa?: string
  localizedNames?: LocalizedNames
  code: string
  /** Empty for what stands at the top. */
  parentId: string
  /** Empty as long as nobody leads it. */
  headEmail: string
  teamIds: string[]
  description: string
  /** No chart shows it any more. */
  archived?: boolean
}

/** The chart as everybody sees it, until it is published anew. */
export interface Publication {
  snapshot: { units: (OrganizationUnitRecord & { id: string })[] }
  published_at: string
  published_by: string
}

export interface Procedure {
  /** What people should know before they register something. */
  instructions?: string
}

export const SERIES_PURPOSES = ['OUTGOING', 'INCOMING', 'INTERNAL', 'CONTRACT', 'GENERAL'] as const
/** Only an active series gives out numbers. A closed one stays for the numbers that it has given. */
export const SERIES_STATES = ['ACTIVE', 'PAUSED', 'CLOSED'] as const
export const SERIES_CALENDARS = ['persian', 'gregory'] as const

/** What people set of a numbering series. Counters are texts of digits. */
export interface NumberingSeriesFields {
  name: string
  /** How each of its numbers begins. */
  prefix: string
  /** The unit whose people may use it. Empty: the whole company. */
  unitId: string
  purpose: (typeof SERIES_PURPOSES)[number]
  /** The kind of record that alone gets its numbers. Empty: every kind. */
  documentKind: string
  start: string
  /** How many digits a counter has at least. */
  width: number
  /** Empty without a limit. */
  end: string
  /** With so many numbers left it warns. */
  warningAt: string
  calendar: (typeof SERIES_CALENDARS)[number]
  timezone: string
  annualReset: boolean
  includeYear: boolean
  /** People who may use it beside those of its unit. */
  allowedEmails: string[]
  publicEnabled: boolean
  status: (typeof SERIES_STATES)[number]
}

/** What happened to the organization, for those who look after it. */
export const ORGANIZATION_EVENTS = [
  'ENABLED',
  'DISABLED',
  'HEAD_APPOINTED',
  'HEAD_DISMISSED',
  'PROCEDURE_CHANGED',
  'CHART_PUBLISHED',
  'SERIES_CREATED',
  'SERIES_CHANGED',
  'REFERENCES_IMPORTED',
] as const

declare module '#common/core/records.ts' {
  interface Records {
    /** One for each workspace, as soon as somebody sets it up. */
    Organization: {
      enabled: boolean
      /** Rises with every change of what its owner sets. */
      revision: number
      /** Leads Systems and Procedures, and edits the chart and the series with the owner. */
      head_email?: string
      procedure?: Procedure
      publication?: Publication
      /** When the chart or the series changed last: open pages then read what they may see of them. */
      changed_at?: string
    }
    OrganizationUnit: OrganizationUnitRecord
    NumberingSeries: NumberingSeriesFields & {
      /** Rises with every change of what people set, and not with the numbers. */
      revision: number
      /** The last counter of each year in the calendar of the series. */
      counters: Record<string, number>
    }
    /** An official number and what it stands for. It never changes, and stays when the record goes. */
    OfficialRegistration: {
      entity: string
      record_id: string
      seriesId: string
      number: string
      counter: number
      issued_at: string
      /** The field of a task that shows it. */
      field_id?: string
      subject?: string
      reason?: string
      /** Where a number comes from that is older than the register. */
      provenance?: string
    }
    OrganizationEvent: {
      event: (typeof ORGANIZATION_EVENTS)[number]
      /** Whom or what it is about: an address, or the name of a series. */
      subject?: string
      reason?: string
    }
  }
}

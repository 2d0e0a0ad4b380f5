import type { VersionedDefinition, VersionOf } from '#common/crm/configuration/definitions.ts'

export interface Territory {
  labelFa?: string
}

export interface LifecycleStage extends Territory {
  /** The codes of the stages into which a customer can come from here. */
  nextKeys: string[]
}

/** What is said of a customer with their territory, and only with it. */
export const TERRITORY_FIELDS = [
  'territory_id',
  'territory_owner_email',
  'territory_team_id',
  'territory_starts_on',
  'territory_ends_on',
] as const

declare module '#common/core/records.ts' {
  interface Records {
    /** How far somebody is as a customer, from the first contact on. */
    CrmLifecycleStage: VersionedDefinition & {
      /** What was published last. */
      current: LifecycleStage | null
    }
    CrmLifecycleStageVersion: VersionOf<LifecycleStage>
    /** A part of the market, for which somebody is responsible. */
    CrmTerritory: VersionedDefinition & { current: Territory | null }
    CrmTerritoryVersion: VersionOf<Territory>
  }
}

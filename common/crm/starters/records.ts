import type { StarterPackKey } from '#common/crm/starters/starterPacks.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** A starter that somebody has installed. */
    CrmStarter: {
      pack: StarterPackKey
      version: number
      /** The ids of what has come of it: `pipeline`, or `properties.industry`. */
      made: Record<string, string>
    }
  }
}

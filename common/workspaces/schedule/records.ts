declare module '#common/core/records.ts' {
  interface Records {
    /** When a workspace works. The one that was changed last counts. */
    WorkspaceSchedule: {
      /** An IANA name, such as "Europe/Istanbul". */
      timezone?: string | null
      /** "workspace" if somebody has chosen the zone for it. */
      timezone_source?: string | null
    }
  }
}
export {}

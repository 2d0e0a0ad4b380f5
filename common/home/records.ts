declare module '#common/core/records.ts' {
  interface Records {
    /** Something that a person wants to reach. Nobody else sees it. */
    PersonalGoal: {
      title: string
      owner_email: string
      /** In percent. */
      progress: number
      status: 'active' | 'done'
    }
  }
}
export {}

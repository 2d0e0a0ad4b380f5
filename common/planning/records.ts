declare module '#common/core/records.ts' {
  interface Records {
    /**
     * How the tasks of a sprint stood when it ended, without their titles. Its report goes by this: it stays as it was, wherever they
     * are now.
     */
    SprintOutcome: {
      cycle_id: string
      space_id: string
      /** For a sprint of one list. */
      list_id?: string | null
      tasks: { id: string; [field: string]: unknown }[]
      /** What happened to them in the sprint. */
      events: { task_id: string; [field: string]: unknown }[]
    }
  }
}
export {}

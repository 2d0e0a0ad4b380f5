declare module '#common/core/records.ts' {
  interface Records {
    /** Two tasks that have to do with each other. */
    Relationship: { task_id: string; related_task_id: string }
    /** A task that waits until the other one is complete. */
    Dependency: { task_id: string; depends_on_task_id: string }
  }
}
export {}

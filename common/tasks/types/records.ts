declare module '#common/core/records.ts' {
  interface Records {
    /** What a task of the workspace can be. */
    TaskType: {
      name: string
      /** What tasks of this type say in `task_type`. It stays when the type is renamed. */
      value: string
      /** The name of an icon. */
      icon: string
      /** For what kinds of work it is meant. */
      category: string
      description: string
      /** Every workspace has it, and nobody deletes it. */
      is_default: boolean
    }
  }
}
export {}

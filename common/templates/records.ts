/** What a task begins with that is made from a template. Whose it is and when it is due belongs to the single task. */
export interface TaskTemplateBody {
  title?: string | null
  description?: string | null
  description_html?: string | null
  priority?: string | null
  task_type?: string | null
  tags?: unknown[] | null
}

/** For which kind of work a saved template is. */
export const SAVED_TEMPLATE_CATEGORIES = [
  'general',
  'marketing',
  'development',
  'design',
  'sales',
  'hr',
  'operations',
] as const

declare module '#common/core/records.ts' {
  interface Records {
    /** A task that somebody has saved to begin others with. */
    TaskTemplate: {
      name: string
      description?: string | null
      category: (typeof SAVED_TEMPLATE_CATEGORIES)[number]
      icon?: string | null
      /** False: only its maker sees it. */
      is_public: boolean
      data: TaskTemplateBody
      /** How many tasks have been made from it, and when the last one was. */
      use_count?: number
      last_used_date?: string | null
    }
  }
}

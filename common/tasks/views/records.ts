import type { ViewConfiguration, ViewType } from '#common/tasks/views/savedViews.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** A way to look at tasks that people keep and share. Whoever sees it sees no more tasks than before. */
    View: {
      name: string
      type: ViewType
      scope_type: 'WORKSPACE' | 'SPACE' | 'FOLDER' | 'LIST'
      scope_id: string
      /** If it belongs to a list. */
      list_id?: string | null
      /** Only its creator and invited people see it. */
      is_private: boolean
      /** False while it is private: it takes over nobody from what it is for. */
      inherit_access?: boolean | null
      member_emails?: string[]
      /** Only its creator changes it. */
      is_protected: boolean
      archived_at?: string | null
      config_json: ViewConfiguration
      /** When somebody last changed which columns it has, and in which order its tasks stand. */
      arranged_at?: string | null
    }
  }
}

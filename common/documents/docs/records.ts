/** Where a document lies: all who reach the place reach it too, unless it is private. */
export type DocScope = 'WORKSPACE' | 'SPACE' | 'FOLDER' | 'LIST'

interface InDocTree {
  scope_type: DocScope
  /** The id of the space, folder or list, or of the workspace itself. Lists are read by it. */
  scope_id: string
  /** The folder of the tree in which it stands. Missing at the top. */
  folder_id?: string | null
}

declare module '#common/core/records.ts' {
  interface Records {
    /** A text that people write together, one after the other. */
    Doc: InDocTree & {
      title: string
      /** HTML. Lists come without it, with the projection `doc_list`. */
      body_rich: string
      /** Counts how often title and text were saved. */
      revision: number
      /** For whoever made it and is let into it alone. */
      is_private?: boolean
      member_emails?: string[]
      /** False: it is private, and takes over nobody from a private place either. */
      inherit_access?: boolean | null
      template_id?: string | null
      /** Has an official number, and stays as it is: the `revision` that got it first. */
      registered_revision?: number | null
      /** The one that has an official number, and in whose place this one has come. */
      corrects?: string | null
      corrected_by?: string | null
    }
    /** Gathers documents in the tree. It lets nobody in or out. */
    DocFolder: InDocTree & { name: string }
    /** Title and text as somebody has saved them, the newest too. */
    DocRevision: {
      doc_id: string
      revision: number
      title: string
      body_rich: string
      change_summary?: string | null
    }
    DocComment: {
      doc_id: string
      body: string
      author_email: string
      author_name: string
      mentioned_emails: string[]
      status: 'open'
    }
    /** Somebody was asked whether they approve what a document says in one revision. */
    DocApproval: {
      doc_id: string
      revision: number
      requested_by: string
      reviewer_email: string
      reviewer_name?: string
      status: 'pending' | 'approved' | 'rejected'
      decided_by?: string | null
      /** An instant. */
      decided_at?: string | null
    }
    DocTaskLink: {
      doc_id: string
      /** Not everybody who reads the document reads the task too. */
      task_id: string
    }
  }
}

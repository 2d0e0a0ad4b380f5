import type { LibraryEvent } from '#common/documents/libraryEvents.ts'
import type { CustomFieldRecord } from '#common/fields/records.ts'

export type DocumentStatus = 'none' | 'draft' | 'in_review' | 'approved' | 'archived'
export type DocumentPriority = 'none' | 'low' | 'normal' | 'high' | 'urgent'

/** A field that a library adds to all that lies in it. */
export type LibraryField = Pick<CustomFieldRecord, 'name' | 'field_type' | 'options' | 'is_required' | 'config'> & {
  id: string
  /** It was taken away: its values stay, and it can be brought back. */
  archived?: boolean
}

/** What libraries, folders and files have in common. */
export interface LibraryItemRecord {
  name: string
  /** Limited HTML, and how it begins as plain text. */
  description?: string | null
  description_text?: string | null
  status?: DocumentStatus | null
  priority?: DocumentPriority | null
  tags?: string[]
  /** Days. */
  start_date?: string | null
  due_date?: string | null
  /** By the ids of the library's fields. */
  field_values?: Record<string, unknown>
  /** Closed to the rest of the workspace. */
  is_private?: boolean
  member_emails?: string[]
  /** False: nobody saves what lies here, wherever the rest says so. */
  download_allowed?: boolean | null
  /** Where it stands in the order that people have given it. */
  position?: number | null
}

/** What lies in a library. */
export interface InLibrary {
  library_id: string
  /** Missing of what lies in the library itself. */
  folder_id?: string | null
  /** The folder, or else the library. Lists are read by it. */
  parent_id: string
  /** False: it has its own people alone, whoever reaches what is around it. */
  inherit_access?: boolean | null
}

declare module '#common/core/records.ts' {
  interface Records {
    DocumentLibrary: LibraryItemRecord & {
      fields?: LibraryField[]
      /** Counts the changes of `fields`. */
      field_revision?: number
    }
    DocumentFolder: LibraryItemRecord &
      InLibrary & {
        /** Somebody was let in here, or left out: then it is a place. */
        is_shared?: boolean
      }
    /** A file. */
    DocumentEntry: LibraryItemRecord &
      InLibrary & {
        mime_type?: string | null
        /** Bytes. */
        size?: number | null
        /** Where the file lies: "upload" (with us), "link", or the id of a drive. */
        provider: string
        /** The key of the stored file. Its address stands nowhere: the file opens through `openLibraryFile` alone. */
        file_key?: string | null
        /** False while its source can not give it out. */
        available?: boolean
        /** Its address at the source. */
        original_url?: string | null
      }
    /** It names the item in which it lies, and once more as `item_id`, by which they are read. */
    DocumentComment: {
      item_id: string
      document_library_id?: string | null
      document_folder_id?: string | null
      document_entry_id?: string | null
      text: string
      /** Nobody has said it: the item went into the trash, or came back. */
      event?: LibraryEvent | null
    }
    /** What a person has marked. It names one of these. */
    DocumentFavorite: {
      document_library_id?: string | null
      document_folder_id?: string | null
      document_entry_id?: string | null
    }
  }
}

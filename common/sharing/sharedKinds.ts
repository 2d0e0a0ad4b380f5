/** What people open to others, one by one. */
export const SHARED_KINDS = [
  'Space',
  'Folder',
  'List',
  'Task',
  'View',
  'DocumentLibrary',
  'DocumentFolder',
  'DocumentEntry',
  'Doc',
  'Canvas',
] as const

/** Links to these do not say which of them they lead to. */
export const DOCUMENT_KINDS = ['DocumentLibrary', 'DocumentFolder', 'DocumentEntry'] as const

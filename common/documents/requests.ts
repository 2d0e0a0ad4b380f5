/**
 * Holds the names of two requests in three languages and registers their keys as types.
 */
export const requests = {
  DOCUMENT_LIBRARY: ['New library', 'کتابخانهٔ جدید', 'Yeni kitaplık'],
  DOCUMENT_FOLDER: ['New folder', 'پوشهٔ جدید', 'Yeni klasör'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}

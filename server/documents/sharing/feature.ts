import { z } from 'zod'
import * as functions from '#common/documents/sharing/functions.ts'
import { anyone, member, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { makeShare, revokeShare } from '#server/documents/sharing/links.ts'
import { openShared, readShared } from '#server/documents/sharing/visitors.ts'
import { createRateLimit } from '#server/platform/shared/createRateLimit.ts'

const id = z.string().min(1).max(100)
const workspace_id = z.string().optional()
const lyingIn = { document_library_id: id.nullish(), document_folder_id: id.nullish(), document_entry_id: id.nullish() }

/** Links that open something of a library to everybody who has them. */
export default feature(functions, f => {
  f.record('DocumentLink', {
    fields: { ...lyingIn, item_id: id, expires_at: z.string(), download_allowed: z.boolean() },
    parent: ['DocumentEntry', 'DocumentFolder', 'DocumentLibrary'],
    series: 'item_id',
    read: 'EDIT',
    write: 'SYSTEM',
    skipsTrash: true,
    sample: {
      document_library_id: null,
      document_folder_id: null,
      document_entry_id: 'sample-DocumentEntry',
      item_id: 'sample-DocumentEntry',
    },
  })
  const kind = z.enum(['DocumentLibrary', 'DocumentFolder', 'DocumentEntry'])
  f.function(
    'makeLibraryLink',
    {
      input: { workspace_id, kind, id, days: z.int().min(1).max(90), download_allowed: z.boolean() },
      access: member,
    },
    makeShare,
  )
  f.function(
    'revokeLibraryLink',
    { input: { workspace_id, link_id: id }, access: [member, on('DocumentLink', 'link_id', 'EDIT')] },
    revokeShare,
  )

  const token = z.string().regex(/^[\w-]{32}$/)
  const limit = createRateLimit(600) // an office shares one address
  f.function(
    'readSharedFolder',
    { input: { token, id: id.optional(), cursor: z.string().max(1000).optional() }, access: anyone },
    (asked, c) => {
      limit(c.origin.address)
      return readShared(asked, c)
    },
  )
  f.function(
    'openSharedFile',
    { input: { token, id, download: z.boolean().optional() }, access: anyone },
    (asked, c) => {
      limit(c.origin.address)
      return openShared(asked, c)
    },
  )
})

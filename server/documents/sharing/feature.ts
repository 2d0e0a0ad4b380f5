import { z } from 'zod'
import * as functions from '#common/documents/sharing/functions.ts'
import { member } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { listShares, makeShare, revokeShare } from '#server/documents/sharing/links.ts'
import { PURPOSE } from '#server/documents/sharing/openLinks.ts'
import { openShared, readShared } from '#server/documents/sharing/visitors.ts'
import { byLink } from '#server/sharing/shared/publicLinks.ts'

const workspace_id = z.string().optional()
const item = { workspace_id, kind: z.enum(['DocumentLibrary', 'DocumentFolder', 'DocumentEntry']), id }

/** Links that open something of a library to everybody who has them. */
export default feature(functions, f => {
  f.function(
    'makeLibraryLink',
    {
      input: { ...item, days: z.int().min(1).max(90), download_allowed: z.boolean() },
      access: member,
    },
    makeShare,
  )
  f.function('listLibraryLinks', { input: item, access: member }, listShares)
  f.function('revokeLibraryLink', { input: { ...item, link_id: id }, access: member }, revokeShare)

  const token = z.string().regex(/^[\w-]{32}$/)
  const access = byLink(PURPOSE)
  f.function(
    'readSharedFolder',
    { input: { token, id: id.optional(), cursor: z.string().max(1000).optional() }, access },
    readShared,
  )
  f.function('openSharedFile', { input: { token, id, download: z.boolean().optional() }, access }, openShared)
})

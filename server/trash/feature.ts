import { z } from 'zod'
import * as functions from '#common/trash/functions.ts'
import { member } from '#server/core/access.ts'
import { forbidden } from '#server/core/errors.ts'
import { feature } from '#server/core/feature.ts'

// The deleted items themselves are a matter of server/core/records/trash.ts.
export default feature(functions, f => {
  f.function(
    'setTrashRetention',
    { input: { workspace_id: z.string(), days: z.int().min(1).max(365) }, access: member },
    ({ days }, c) => {
      if (!c.caller.isOwner) throw forbidden()
      return c.asSystem.update('Workspace', c.caller.workspace, { trash_retention_days: days })
    },
  )
})

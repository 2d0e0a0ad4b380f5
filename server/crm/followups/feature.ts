import * as functions from '#common/crm/followups/functions.ts'
import { feature } from '#server/core/feature.ts'
import { serveConnections } from '#server/crm/followups/connections/serveConnections.ts'
import { serveMacros } from '#server/crm/followups/macros/serveMacros.ts'

export default feature(functions, f => {
  serveConnections(f)
  serveMacros(f)
})

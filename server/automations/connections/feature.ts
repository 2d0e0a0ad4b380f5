import * as functions from '#common/automations/connections/functions.ts'
import { serveConnections } from '#server/automations/connections/serveConnections.ts'
import { feature } from '#server/core/feature.ts'

export default feature(functions, f => serveConnections(f))

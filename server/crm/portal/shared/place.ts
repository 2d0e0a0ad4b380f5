import { id } from '#server/core/inputs.ts'

/** `PortalPlace`, with which each function of the portal is asked. */
export const place = { workspace_id: id, principal_id: id }

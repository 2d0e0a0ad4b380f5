import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'

/** Where the console shows a workspace. */
export const workspaceAddress = (id: string) => createPageUrl('PlatformAdmin', { management: 'customers', company: id })

import { createDialog } from '#client/ui/kit/createDialog.ts'

/** An address that is hosted here, with all that can be done with it. */
export const openHostedResource = createDialog<{ id: string; policyTab?: 'vacation' | 'forwarding' | 'quarantine' }>(
  () => import('#client/email/hosting/HostedResourceDialog.tsx'),
)

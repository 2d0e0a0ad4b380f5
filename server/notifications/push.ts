import type { PushMessage } from '#common/notifications/push.ts'
import { job } from '#server/core/jobs/jobs.ts'

/**
 * Shows a notification in every browser where the person is signed in and wants them, or just on one device:
 * `c.start(push, { account, message })`.
 */
export const push = job<{ account: string; message: PushMessage; device?: string }>('push')

/*
 * Types the calls that send formal notices, list them, and hand a recipient the oldest
 * unacknowledged one until its id is acknowledged.
 */
import { change, read } from '#common/core/functions.ts'
import type { FormalNotice, FormalNoticeHistory, UnsentNotice } from '#common/office/notices/formalNotice.ts'

export const noticeHistory = read<(input: object) => FormalNoticeHistory>({ staleIfError: false })

export const publishNotice = change<(input: UnsentNotice) => { id: string }>({ cooldownMs: 0 })

/** The oldest notice that the caller has still to acknowledge. */
export const pendingNotice = read<(input: object) => { notice: FormalNotice | null }>({ staleIfError: false })

/**
 * Takes the id from `pendingNotice`, which can then move on.
 */
export const acknowledgeNotice = change<(input: { notice_id: string }) => object>({ cooldownMs: 0 })

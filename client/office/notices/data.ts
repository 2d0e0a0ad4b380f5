import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/office/notices/functions.ts'

export const { acknowledgeNotice, noticeHistory, pendingNotice, publishNotice } = callable(functions)

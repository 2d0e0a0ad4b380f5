import type { RecordOf } from '#common/core/records.ts'
import { textIn } from '#server/assistant/meetings/copy.ts'
import { headingOf } from '#server/assistant/meetings/describeReport.ts'
import { readerOf } from '#server/assistant/meetings/readerOf.ts'
import { ownSession } from '#server/assistant/sayTo.ts'
import type { Changing } from '#server/core/feature.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

interface News {
  account: string
  /** In which they talk with the assistant. */
  workspace: string
  call: RecordOf<'CallSession'>
  /** For which the assistant was sent there, if it was. */
  job?: string
  /** sent: it stands in their private conversation. Otherwise they find it with the call. */
  outcome: 'sent' | 'written' | 'failed'
  /** The gist of it, or why there is none. */
  words: string
}

/** The group of what somebody hears of the assistant that they have sent to a meeting, or of the summary of a call. */
export const newsOfReport = (of: string) => `report of ${of}`

/** Somebody is elsewhere by the time at which the report of a meeting is there. What it was before, such as a failure, is true no more. */
export const tellOfReport = async (c: Changing, { account, workspace, call, job, outcome, words }: News) =>
  c.start(notify, {
    to: [account],
    event: 'reports',
    type: 'MEETING_SUMMARY',
    title: inEachLanguage(language =>
      outcome === 'failed'
        ? textIn(language)('Your meeting summary could not be written')
        : textIn(language)('Your meeting summary is ready'),
    ),
    message: `${headingOf(call, await readerOf(c, account))}\n${words}`,
    url: `/Home?orlek=${outcome === 'sent' ? ownSession({ workspace, account }) : `call:${call.id}`}`,
    workspace,
    group: newsOfReport(job ?? call.id),
    replaces: newsOfReport(job ?? call.id),
  })

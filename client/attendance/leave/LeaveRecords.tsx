import './Leave.css'
import { useState } from 'react'
import { useText } from '#client/attendance/leave/copy.ts'
import { HrLeaveRecordsTable } from '#client/attendance/leave/HrLeaveRecordsTable.tsx'
import { useStatusWords } from '#client/attendance/leave/LeaveStatusBadge.tsx'
import { AttendanceActions } from '#client/attendance/shared/AttendanceActions.tsx'
import { downloadHrCsv, leaveRecordsCsv } from '#client/attendance/shared/hrCsvExport.ts'
import { leaveRecords } from '#client/attendance/shared/leaveApi.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLeaveNews } from '#client/core/live/useLeaveNews.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaChevronLeft } from '#client/ui/icons/RiridaChevronLeft.ts'
import { RiridaChevronRight } from '#client/ui/icons/RiridaChevronRight.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { LeaveStatus } from '#common/attendance/leave/records.ts'
import { fillSlots } from '#common/core/text/createText.ts'
import { mentions } from '#common/core/words.ts'

const statuses: LeaveStatus[] = ['PENDING', 'APPROVED', 'REJECTED', 'CANCELLED']
const ROWS_AT_ONCE = 100

/** The leave of everybody in the workspace in one year, for HR. */
export default function LeaveRecords() {
  const t = useText()
  const { language } = useLanguage()
  const timeZone = useTimeZone()
  const workspaceId = useActiveWorkspaceId()
  const statusWords = useStatusWords()
  useLeaveNews(workspaceId)
  const [year, setYear] = useState<number>()
  const [status, setStatus] = useState<LeaveStatus>()
  const [text, setText] = useState('')
  const [mostRows, setMostRows] = useState(ROWS_AT_ONCE)
  const { answer, error, reload } = useAnswer(
    () => leaveRecords({ workspaceId, year, __fresh: true }),
    ({ entity }) => entity === 'LeaveRequest',
    `${workspaceId} ${year}`,
  )
  const { records = [], balances = [] } = answer ?? {}
  const found = records.filter(
    ({ user_name, user_email, team_names }) => !text || mentions([user_name, user_email, ...team_names], text),
  )
  const shown = found.filter(leave => !status || leave.status === status)
  const shownYear = year ?? answer?.year

  const save = () =>
    attempt(() => downloadHrCsv(`leave-${shownYear}.csv`, leaveRecordsCsv(shown, language, { balances, timeZone })), {
      failed: t('The table was not saved.'),
    })

  return (
    <div className="leave-page">
      <AttendanceActions>
        <Button variant="outline" disabled={!shown.length} onClick={() => void save()}>
          <RiridaDownload size={16} />
          {t('Export')}
        </Button>
      </AttendanceActions>
      <div className="leave-filters">
        <Chip aria-pressed={!status} count={found.length} onClick={() => setStatus(undefined)}>
          {t('All')}
        </Chip>
        {statuses.map(each => (
          <Chip
            key={each}
            aria-pressed={status === each}
            count={found.filter(leave => leave.status === each).length}
            onClick={() => setStatus(each)}
          >
            {statusWords[each]}
          </Chip>
        ))}
        {!!shownYear && (
          <span className="leave-year">
            <RiridaIconButton label={t('Previous year')} onClick={() => setYear(shownYear - 1)}>
              <RiridaChevronLeft size={16} className="rtl:-scale-x-100" />
            </RiridaIconButton>
            <b>{fillSlots('{0}', [String(shownYear)], language)}</b>
            <RiridaIconButton label={t('Next year')} onClick={() => setYear(shownYear + 1)}>
              <RiridaChevronRight size={16} className="rtl:-scale-x-100" />
            </RiridaIconButton>
          </span>
        )}
        <RiridaSearchInput
          className="w-auto flex-[0_1_280px]"
          aria-label={t('Search people and teams')}
          placeholder={t('Search people and teams')}
          value={text}
          onChange={({ target }) => setText(target.value)}
        />
      </div>
      {!answer && <UnreadRecords error={error ? (error as Error) : null} reload={reload} />}
      {answer && !shown.length && (
        <p className="leave-none">
          {records.length ? t('No leave fits.') : t('Nobody has asked for leave this year.')}
        </p>
      )}
      {shown.length > 0 && <HrLeaveRecordsTable records={shown.slice(0, mostRows)} balances={balances} />}
      {shown.length > mostRows && (
        <Button variant="secondary" onClick={() => setMostRows(mostRows + ROWS_AT_ONCE)}>
          {t('Show more')}
        </Button>
      )}
    </div>
  )
}

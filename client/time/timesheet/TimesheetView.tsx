import '#client/time/timesheet/timesheet.css'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { usePreference } from '#client/core/device/usePreference.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { FilterSelect } from '#client/planning/shared/FilterSelect.tsx'
import { PlanningDateRange } from '#client/planning/shared/PlanningDateRange.tsx'
import { useText } from '#client/time/timesheet/copy.ts'
import { EntryDialog } from '#client/time/timesheet/EntryDialog.tsx'
import { EntryRows } from '#client/time/timesheet/EntryRows.tsx'
import { exportTimesheetCsv } from '#client/time/timesheet/exportTimesheetCsv.ts'
import { LogTimeDialog } from '#client/time/timesheet/LogTimeDialog.tsx'
import { TaskRows, UnpaidTasks } from '#client/time/timesheet/TaskRows.tsx'
import { useTimesheet } from '#client/time/timesheet/useTimesheet.ts'
import { useWorkedTasks } from '#client/time/timesheet/useWorkedTasks.ts'
import { PeriodSteps } from '#client/ui/calendar/PeriodSteps.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { AppStat } from '#client/ui/kit/AppStat.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { hasPermission } from '#common/access/permissions.ts'
import { addDays, type Day, daysBetween } from '#common/core/days.ts'
import { formatTrackedDuration } from '#common/core/text/durations.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { formatPayout } from '#common/time/taskPay.ts'
import type { TimesheetEntry } from '#common/time/timesheet.ts'

const viewKey = 'ririda-timesheet-view-mode-v2'
/** As high as a number. */
const coming = <span className="invisible">0</span>

const readIsFull = (stored: unknown) => stored === 'full'

/** A month, or any days of which somebody wants to know. */
function usePeriod(today: Day) {
  const periods = useCalendarPeriods()
  const monthOf = (day: Day) => ({ from: periods.monthStart(day), to: addDays(periods.nextMonth(day), -1) })
  const [{ from, to }, setPeriod] = useState(() => monthOf(today))
  const isMonth = monthOf(from).from === from && monthOf(from).to === to
  const days = daysBetween(from, to) + 1
  return {
    from,
    to,
    title: isMonth ? periods.monthYear(from) : periods.range(from, to),
    hasToday: from <= today && today <= to,
    setPeriod,
    toToday: () => setPeriod(monthOf(today)),
    step: (step: -1 | 1) =>
      setPeriod(
        isMonth
          ? monthOf(periods.shiftMonth(from, step))
          : { from: addDays(from, step * days), to: addDays(to, step * days) },
      ),
  }
}

export function TimesheetView({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const { language } = useLanguage()
  const timeZone = useTimeZone()
  const today = clockIn(timeZone, new Date(useMinute() * 60_000)).day
  const { from, to, title, hasToday, setPeriod, toToday, step } = usePeriod(today)
  const { members } = useMemberDirectory()
  const access = useWorkspaceAccess()
  const isWhole = hasPermission(access.permissions, 'view_team_timesheets')
  const names = useWorkedTasks()
  const [isFull, setIsFull] = usePreference(viewKey, readIsFull)
  const [tab, setTab] = useState('tasks')
  const [member, setMember] = useState('')
  const [isLogging, setIsLogging] = useState(false)
  const [params, setParams] = useSearchParams()
  const [entry, setEntry] = useState<TimesheetEntry>()
  const opened = entry?.id ?? params.get('entry_id')

  const search = { from, to, timeZone, member: member || undefined }
  const sheet = useTimesheet(workspaceId, search)
  const { answer, error, isOld, reload } = sheet
  const find = usePersonOf()
  const personOf = (email: string) => find(email).name
  const people = new Set([...members.map(({ email }) => email), ...(answer?.people ?? []), ...(member ? [member] : [])])
  const length = (seconds: number) => formatTrackedDuration(seconds, language)
  const save = () =>
    attempt(() => exportTimesheetCsv(search, { ...names, personOf }), { failed: t('The file was not saved.') })
  const entries = (
    <EntryRows
      workspaceId={workspaceId}
      search={search}
      isFull={isFull}
      personOf={personOf}
      names={names}
      isWhole={isWhole}
      onOpen={isWhole || access.canAccessApp('crm') ? setEntry : undefined}
    />
  )

  return (
    <>
      <AppPageHeader
        title={t('Timesheet')}
        actions={
          <>
            <Button variant="outline" disabled={!answer?.total} onClick={() => void save()}>
              <RiridaDownload size={16} aria-hidden />
              {t('Export CSV')}
            </Button>
            <Button onClick={() => setIsLogging(true)}>
              <RiridaPlus size={16} aria-hidden />
              {t('Log time')}
            </Button>
          </>
        }
      />
      <div className="timesheet-tools">
        <PeriodSteps
          title={title}
          onStep={step}
          onToday={hasToday ? undefined : toToday}
          labels={{ previous: t('Previous period'), next: t('Next period') }}
        />
        {isFull && (
          <PlanningDateRange
            from={from}
            to={to}
            onChange={range => (range.from ? setPeriod({ from: range.from, to: range.to || range.from }) : toToday())}
          />
        )}
        {isWhole && (
          <FilterSelect
            label={t('Person')}
            value={member}
            all={t('All people')}
            groups={[{ items: [...people].map(email => ({ value: email, name: personOf(email) })) }]}
            onChange={setMember}
          />
        )}
        <SegmentedControl
          ariaLabel={t('View')}
          value={isFull ? 'full' : 'minimal'}
          onValueChange={mode => setIsFull(() => mode)}
          options={[
            { value: 'minimal', label: t('Brief') },
            { value: 'full', label: t('Detailed') },
          ]}
        />
      </div>
      {!!error && !!answer && (
        <Notice onRetry={reload}>{t('This may be out of date: the server could not be reached.')}</Notice>
      )}
      {/* The entries may be there first, and would move down. */}
      {(answer || !error) && (
        <div className="timesheet-figures" aria-busy={!answer || isOld}>
          <AppStat label={t('Time logged')} value={answer ? length(answer.seconds) : coming} />
          <AppStat label={t('Billable')} value={answer ? length(answer.billableSeconds) : coming} />
          {!!answer?.payouts.length && (
            <AppStat
              label={t('Earned')}
              value={answer.payouts.map(payout => formatPayout(payout, language)).join(' + ')}
            />
          )}
        </div>
      )}
      {isFull ? (
        <Tabs value={tab} onValueChange={setTab}>
          <TabList aria-label={t('Timesheet')}>
            <Tab value="tasks">{t('Tasks')}</Tab>
            <Tab value="entries">{t('Entries')}</Tab>
            {isWhole && (
              <Tab value="pay" count={answer?.unpaid}>
                {t('Needs pay')}
              </Tab>
            )}
          </TabList>
          <TabPanel value="tasks">
            <TaskRows sheet={sheet} names={names} />
          </TabPanel>
          <TabPanel value="entries">{entries}</TabPanel>
          <TabPanel value="pay">
            <UnpaidTasks workspaceId={workspaceId} search={search} names={names} />
          </TabPanel>
        </Tabs>
      ) : (
        entries
      )}
      {isLogging && (
        <LogTimeDialog
          workspaceId={workspaceId}
          isWhole={isWhole}
          onClose={() => setIsLogging(false)}
          onSaved={reload}
        />
      )}
      {opened && (
        <EntryDialog
          id={opened}
          known={entry}
          workspaceId={workspaceId}
          personOf={personOf}
          names={names}
          onClose={() => {
            setEntry(undefined)
            setParams(
              now => {
                now.delete('entry_id')
                return now
              },
              { replace: true },
            )
          }}
        />
      )}
    </>
  )
}

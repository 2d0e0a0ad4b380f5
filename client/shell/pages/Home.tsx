/*
 * Builds the home page of the open workspace: a header with greeting and task counts, a section
 * for starting the day, meetings, goals and panels. Home waits for a workspace and then hands the
 * shell to Day, which calls the data hooks and passes their results down as props. The overview
 * request feeds the counts, the load note and the spaces panel, while the person's own tasks feed
 * the focus list. Ids of freshly captured entries are held in Day and shared between Capture and
 * FocusTasks. Once tasks and spaces have loaded, a window event announces that the route is ready.
 */
import '#client/shell/home/home.css'
import { useEffect, useState } from 'react'
import { Link } from 'react-router'
import { OrlekButton } from '#client/assistant/shared/OrlekButton.tsx'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useHour, useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { openScheduler } from '#client/meetings/shared/openScheduler.ts'
import { Capture } from '#client/shell/home/Capture.tsx'
import { useText } from '#client/shell/home/copy.ts'
import { FocusTasks } from '#client/shell/home/FocusTasks.tsx'
import { Goals } from '#client/shell/home/Goals.tsx'
import { HomePanels } from '#client/shell/home/HomePanels.tsx'
import { HomeSection } from '#client/shell/home/HomeSection.tsx'
import { useConversationPanels } from '#client/shell/home/useConversationPanels.tsx'
import { useMyTasks } from '#client/shell/home/useMyTasks.ts'
import { useRecentPanel } from '#client/shell/home/useRecentPanel.tsx'
import { useSpacesPanel } from '#client/shell/home/useSpacesPanel.tsx'
import { openTaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { type Shell, useShellContext } from '#client/ui/frame/ShellContext.ts'
import { isSlotFilled, Slot } from '#client/ui/frame/Slot.tsx'
import { useWorkOverview } from '#client/ui/frame/useWorkOverview.ts'
import { RiridaApps } from '#client/ui/icons/RiridaApps.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaRefresh } from '#client/ui/icons/RiridaRefresh.ts'
import { RiridaSearch } from '#client/ui/icons/RiridaSearch.ts'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { KeptRoom } from '#client/ui/loaders/KeptRoom.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { userDisplayName } from '#common/core/text/displayName.ts'
import type { WorkOverview } from '#common/home/functions.ts'

/** Where the day begins: what to do next, and all ways to go on. */
export default function Home() {
  const shell = useShellContext()
  // Day needs a workspace id for its hooks, so the check has to stand out here; inside Day it
  // would be an early return ahead of them.
  if (!shell?.workspace) return <PageLoader page />
  // The key remounts Day when the workspace changes. Without it, the captured ids of one workspace
  // would still be there in the next.
  return <Day key={shell.workspace.id} {...shell} workspaceId={shell.workspace.id} />
}

function Day({ user, workspaceId, shellMode }: Shell & { workspaceId: string }) {
  const t = useText()
  const { formatDate } = useDates()
  const { canEditTasks, canAccessApp, may } = useWorkspaceAccess()
  const today = useToday()
  // Lowercased once, so that tasks, conversations, goals and capture all get the same spelling of
  // the address.
  const email = user.email.toLowerCase()
  const work = useWorkOverview()
  const mine = useMyTasks(email)
  /** What was written down here, the last one first. */
  const [captured, setCaptured] = useState<readonly string[]>([])
  // The hooks run inside the literal and so in a fixed order on each render; none of them may
  // become conditional. The spread stands last, so a conversation panel with the key recents or
  // spaces would replace the one above it. The open task numbers are undefined until the overview
  // is there.
  const panels = {
    recents: useRecentPanel(workspaceId),
    spaces: useSpacesPanel(workspaceId, work.overview?.openTasks),
    ...useConversationPanels(workspaceId, email),
  }
  // The overview is left out on purpose of this condition: its counts show a dash until they
  // arrive, so the page is usable without them.
  const isReady = !mine.isLoading && !panels.spaces.isLoading
  // Runs after the render in which the lists are on the page, and not again while isReady stays
  // true. If loading starts anew and ends, the event is sent once more.
  useEffect(() => {
    if (isReady) window.dispatchEvent(new Event('ririda:mobile-route-ready'))
  }, [isReady])

  // Only the overview and the person's tasks count here; an error in one of the panels does not
  // raise this notice.
  const hasFailed = !!(work.error || mine.error)
  // Chooses the wording of the notice: with no overview, no tasks and no spaces the page as a
  // whole counts as failed, otherwise only sections of it do.
  const isBare = !work.overview && !mine.tasks.length && !panels.spaces.count
  // One button stands for both requests, so both are asked again even if just one has failed.
  const reload = () => {
    work.reload()
    mine.reload()
  }
  // Undefined as long as there is no overview or nothing is planned, and the section then gets no
  // note.
  const planned = sayLoad(work.overview?.load, t)

  // useGreeting is called within this markup, so no return may be put before it, or the order of
  // hooks would change between renders. It gets the part of the name before the first space: “Anna
  // Maria” is greeted as “Anna”, and an empty name stays empty.
  return (
    <main className="home">
      <AppPageHeader
        eyebrow={formatDate(today, { weekday: 'long', day: 'numeric', month: 'long' })}
        title={useGreeting(userDisplayName(user).split(' ')[0]!)}
        actions={
          <>
            {shellMode === 'mobile' && (
              <>
                <OrlekButton />
                <RiridaIconButton label={t('Search')} onClick={() => dispatchAppEvent('ririda:open-search', null)}>
                  <RiridaSearch size={20} />
                </RiridaIconButton>
                <RiridaIconButton label={t('All apps')} onClick={() => dispatchAppEvent('ririda:open-launcher', null)}>
                  <RiridaApps size={20} />
                </RiridaIconButton>
              </>
            )}
            {canEditTasks && (
              <Button onClick={() => openTaskCreation()}>
                <RiridaPlus size={16} />
                {t('Add Task')}
              </Button>
            )}
          </>
        }
      >
        <Stats stats={work.overview?.stats} />
      </AppPageHeader>
      {hasFailed && (
        <Notice
          action={
            <RiridaIconButton label={t('Try again')} onClick={reload}>
              <RiridaRefresh size={16} />
            </RiridaIconButton>
          }
        >
          {isBare
            ? t('Home could not be loaded. Please try again.')
            : t('Some Home sections are unavailable. Please try again.')}
        </Notice>
      )}
      <div className="home-grid">
        <HomeSection
          title={t('Start here')}
          note={planned}
          className="home-start"
          actions={
            shellMode === 'mobile' ? (
              <Link to={createPageUrl('MyTasks')} aria-label={t('My Tasks')} className="rd-icon-button rd-touch">
                <RiridaPlainTasks size={16} />
              </Link>
            ) : (
              <Button asChild variant="ghost" size="sm">
                <Link to={createPageUrl('MyTasks')}>{t('My Tasks')}</Link>
              </Button>
            )
          }
        >
          <Capture workspaceId={workspaceId} email={email} onCapture={({ id }) => setCaptured(ids => [id, ...ids])} />
          <KeptRoom name="home-start" isWaiting={mine.isLoading}>
            {mine.isLoading ? <WaitingRows className="h-row" /> : <FocusTasks tasks={mine.tasks} captured={captured} />}
            {!mine.tasks.length && !mine.isLoading && !mine.error && (
              <p className="home-hint">
                {t('No open task waits for you.')} {t('Write down what comes to mind. Only you see it.')}
              </p>
            )}
          </KeptRoom>
          <Slot name="HomeDecisions" with={{}} />
        </HomeSection>
        {isSlotFilled('HomeMeetings') && (
          <HomeSection
            title={t('Meetings')}
            actions={
              canAccessApp('meet') &&
              may('meet.manage') && (
                <RiridaIconButton label={t('Schedule meeting')} onClick={() => openScheduler()}>
                  <RiridaPlus size={16} />
                </RiridaIconButton>
              )
            }
          >
            <Slot
              name="HomeMeetings"
              with={{}}
              placeholder={
                <KeptRoom name="home-meetings" isWaiting>
                  <WaitingRows className="h-row" />
                </KeptRoom>
              }
            />
          </HomeSection>
        )}
        <Goals email={email} />
        <HomePanels panels={panels} />
      </div>
    </main>
  )
}

/** How much there is to do today. Hours that no day has would only be a number. */
function sayLoad(load: WorkOverview['load'] | undefined, t: ReturnType<typeof useText>) {
  // Covers a missing load as well as zero minutes; both give undefined instead of a text about 0
  // min.
  if (!load?.plannedMinutes) return
  const { plannedMinutes, capacityMinutes } = load
  // The limit is twice the capacity, and reaching it exactly is still shown as hours. With a
  // capacity of 480, 960 minutes give “about 16 h today” and 961 give the other text. With a
  // capacity of 0, one planned minute is enough.
  if (plannedMinutes > 2 * capacityMinutes) return t('more than fits into a day')
  // Whole hours from 60 minutes on: 59 stays “59 min”, 89 becomes 1 h and 90 is rounded up to 2 h.
  return plannedMinutes >= 60
    ? t('about {0} h today', Math.round(plannedMinutes / 60))
    : t('about {0} min today', plannedMinutes)
}

/**
 * A hook, since it reads the language and the hour itself. An empty name picks the texts without a
 * placeholder, so that no comma is left dangling.
 */
function useGreeting(name: string) {
  const t = useText()
  const hour = useHour()
  // Lower bounds belong to the range and upper ones do not: 4 to 11 is morning, 12 to 17
  // afternoon. Whatever is left, 18 to 23 and 0 to 3, falls through to the evening.
  if (hour >= 4 && hour < 12) return name ? t('Good morning, {0}', name) : t('Good morning')
  if (hour >= 12 && hour < 18) return name ? t('Good afternoon, {0}', name) : t('Good afternoon')
  return name ? t('Good evening, {0}', name) : t('Good evening')
}

/** How many tasks are due when. Each number leads to its tasks. */
function Stats({ stats }: { stats?: WorkOverview['stats'] }) {
  const t = useText()
  // The first entry of each row is both the React key and the value of the due parameter in the
  // link, so it must stay a value that the tasks page understands. A count may be undefined, which
  // is not the same as 0.
  const counts: [tab: string, label: string, count?: number][] = [
    ['today', t('Due today'), stats?.today],
    ['overdue', t('Overdue'), stats?.overdue],
    ['next', t('Next'), stats?.next],
    ['unscheduled', t('Unscheduled'), stats?.unscheduled],
    ['completed', t('Completed'), stats?.completed],
  ]
  // An unknown count shows a dash and a known 0 shows 0, hence the comparison with undefined.
  // React writes data-late out as “true” or “false”, so a style has to ask for the value and not
  // just for the attribute.
  return (
    <ul className="home-stats">
      {counts.map(([tab, label, count]) => (
        <li key={tab} data-late={tab === 'overdue' && !!count}>
          <Link to={createPageUrl('MyTasks', { due: tab })}>
            {label} <b>{count === undefined ? '—' : <BadgeNumber>{count}</BadgeNumber>}</b>
          </Link>
        </li>
      ))}
    </ul>
  )
}

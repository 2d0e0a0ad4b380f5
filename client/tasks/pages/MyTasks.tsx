/*
 * Shows a person's tasks in tabs, or gives the page over to the interactions component when the
 * address asks for that. The query string holds the state that links can set: the tab, a saved
 * filter, a wanted due value and one-time commands such as opening a task. Sorting, grouping and
 * visible fields come from stored preferences instead. Both are gathered into one `view` object,
 * which goes to `DayTasks` for the today tab and to `StatusTasks` for the others. Changing tabs
 * writes the address, and the next render reads the tab back from there.
 */
import '#client/tasks/my-tasks/my-tasks.css'
import { useCallback, useEffect, useEffectEvent } from 'react'
import { Link, useNavigate, useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTaskViewFields } from '#client/tasks/list/useTaskViewFields.ts'
import { useTaskViewPreferences } from '#client/tasks/list/useTaskViewPreferences.ts'
import { useText } from '#client/tasks/my-tasks/copy.ts'
import { DayTasks } from '#client/tasks/my-tasks/DayTasks.tsx'
import { openLeftTasks } from '#client/tasks/my-tasks/openLeftTasks.ts'
import { ProjectHealthMenu } from '#client/tasks/my-tasks/ProjectHealthMenu.tsx'
import { StatusTasks } from '#client/tasks/my-tasks/StatusTasks.tsx'
import { type MyTasksTab, type MyTasksView, readTab, TABS } from '#client/tasks/my-tasks/tabs.ts'
import { useSavedFilter } from '#client/tasks/my-tasks/useSavedFilter.ts'
import { RefusedNotice } from '#client/tasks/RefusedNotice.tsx'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { openTaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import { UnsentNotice } from '#client/tasks/UnsentNotice.tsx'
import { useSavedArrangement } from '#client/tasks/views/useSavedArrangement.ts'
import { openStatusManager } from '#client/tasks/workflows/openStatusManager.ts'
import { PERSONAL_SCOPE } from '#client/tasks/workflows/statusRows.ts'
import { localizeBuiltinListName } from '#client/ui/destination/localizeBuiltinListName.ts'
import { useListNames } from '#client/ui/destination/useListNames.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { RiridaWorkflow } from '#client/ui/icons/RiridaWorkflow.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { resolveVisibleTaskFields } from '#common/tasks/viewPreferences.ts'

/**
 * Kept outside the component so that each render passes the same object to the preferences hook,
 * as the order that applies by default.
 */
const soonestFirst = { sortField: 'due', sortDirection: 'asc' } as const

/**
 * The import sits inside a function, so loading this page does not by itself load the interactions
 * code. The second argument names the export to take from that module.
 */
const MyTasksInteractions = lazyPage(
  () => import('#client/interactions/shared/MyTasksInteractions.tsx'),
  'MyTasksInteractions',
)

/** What somebody has to do, wherever it lies, or what a partner's workspace shares with theirs. */
export default function MyTasks() {
  const [address] = useSearchParams()
  // `has` asks only whether the parameter is there, so `?interaction=` with no value counts too.
  // Choosing between two components, not returning early from one, keeps the many hooks of
  // `OwnTasks` out of the interactions page and their order fixed.
  return address.has('interaction') ? <MyTasksInteractions /> : <OwnTasks />
}

function OwnTasks() {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const today = useToday()
  const { user } = useAuth()
  const email = normalizeEmail(user?.email)
  const { canEditTasks } = useWorkspaceAccess()
  const navigate = useNavigate()
  const [address, setAddress] = useSearchParams()
  const saved = useSavedFilter(address.get('saved_filter'))
  // A saved filter wins over the tab in the address: `?saved_filter=x&tab=personal` still shows
  // the workspace tab. This holds while the filter is loading or has failed, as `saved` is already
  // set then.
  const tab = saved ? 'workspace' : readTab(address.get('tab'))
  const isPhone = usePhoneLayout()
  // Phone and desktop keep their preferences under separate scopes, so a change of sorting on one
  // leaves the other alone. The saved arrangement below uses the key `my-tasks` in both layouts.
  const scope = isPhone ? 'my-tasks:mobile' : 'my-tasks'
  const [preferences, change] = useTaskViewPreferences(scope, soonestFirst)
  useSavedArrangement({ scopeKey: 'my-tasks', preferences, onChange: change })
  const { statuses, placeOf } = useTaskPlaces()
  const { catalogue, customFields } = useTaskViewFields({ workspaceId: useActiveWorkspaceId() })
  const listNames = useListNames()
  // The flag for a personal task is asked before its list id. A list that is missing from the
  // names gives an empty string, not `undefined`. The callback stays the same function until the
  // names or the language change.
  const listNameOf = useCallback(
    (task: RecordOf<'Task'>) =>
      localizeBuiltinListName(
        task.personal_list ? 'Personal List' : (listNames.get(task.list_id ?? '') ?? ''),
        language,
      ),
    [listNames, language],
  )
  // Sent once after the first mount, and only from this component: the interactions page does not
  // send it from here.
  useEffect(() => {
    window.dispatchEvent(new Event('ririda:mobile-route-ready'))
  }, [])

  const due = address.get('due')
  const taskId = address.get('task_id')
  const leftBy = address.get('left_by')
  const isNewTaskWanted = address.get('widgetAction') === 'new-task'
  // An effect event sees the current `tab` and `addTask` without making them dependencies of the
  // effect that calls it. The address is cleared before the task is opened, so the clean page is
  // the history entry that Back returns to. An object given to `setAddress` replaces the whole
  // query, so `saved_filter` and `due` go as well. If several commands are present, `task_id`
  // comes before `left_by`, and both before the new task form.
  const followAddress = useEffectEvent(() => {
    // Once: whoever closes the task or the form comes back to the page as it is.
    setAddress({ tab }, { replace: true })
    if (taskId) void navigate(taskAddress(taskId))
    else if (leftBy) openLeftTasks({ email: leftBy })
    else addTask()
  })
  // Clearing the address turns these values back to null or false, so the effect runs once more
  // and does nothing. That also lets the same link work a second time while the page stays open.
  useEffect(() => {
    if (taskId || leftBy || isNewTaskWanted) followAddress()
  }, [taskId, leftBy, isNewTaskWanted])

  // Typed as a full record, so a tab added to `MyTasksTab` does not compile until it has a label
  // here. The keys differ from what people read: `workspace` is shown as All and `today-overdue`
  // as Today.
  const labels: Record<MyTasksTab, string> = {
    assigned: t('Assigned'),
    'today-overdue': t('Today'),
    personal: t('Personal'),
    workspace: t('All'),
    shared: t('Shared'),
  }
  const isPersonal = tab === 'personal'
  // The new task should fit the tab it was started from. On the personal tab it is personal, on
  // the assigned tab it starts with the person's own address as assignee, and elsewhere nothing is
  // filled in.
  function addTask(status?: string) {
    if (isPersonal) openTaskCreation({ isPersonal: true, status })
    else openTaskCreation({ status, values: tab === 'assigned' ? { assignee_emails: [email] } : undefined })
  }

  // Everything the two kinds of list have in common, so that they cannot drift apart. Rows name
  // their status only when nothing is grouped, and name their list everywhere but on the personal
  // tab. `onAdd` is absent for people who may not edit tasks, except on the personal tab.
  const view: MyTasksView = {
    email,
    preferences,
    scope,
    onChange: change,
    catalogue,
    table: {
      statuses,
      placeOf,
      captionOf: isPersonal ? undefined : listNameOf,
      fields: resolveVisibleTaskFields(preferences.visibleFields, catalogue),
      customFields,
      wrapsText: preferences.wrapText,
      showsSubtasks: preferences.showSubtasks,
      namesStatuses: preferences.groupBy === 'none',
      subtasksAreAlike: true,
      sortField: preferences.sortField,
      sortDirection: preferences.sortDirection,
    },
    filter: saved?.filter,
    onAdd: isPersonal || canEditTasks ? addTask : undefined,
  }

  // While a saved filter loads or after it failed, `UnreadRecords` stands in place of the tasks,
  // so an unfiltered list is not mistaken for the filtered one. A filter that loaded as missing
  // gives the notice that it was deleted, and the tasks below get no filter. The panel is keyed by
  // tab and `DayTasks` by `due`, so a change of either starts it with fresh state.
  return (
    <AppPage
      data-ririda-layout="table"
      className={classNames('task-list-page', preferences.viewType === 'board' && 'task-list-page--board')}
    >
      <AppPageHeader
        eyebrow={formatDate(today, { weekday: 'long', day: 'numeric', month: 'long' })}
        title={t('My Tasks')}
        actions={
          <>
            {tab === 'workspace' && <ProjectHealthMenu />}
            {isPersonal && (
              <>
                <Button
                  variant="outline"
                  size="icon"
                  aria-label={t('Edit statuses')}
                  data-tooltip={t('Edit statuses')}
                  onClick={() => openStatusManager({ scope: PERSONAL_SCOPE, name: t('Personal List') })}
                >
                  <RiridaWorkflow size={16} />
                </Button>
                <Button asChild variant="outline" size="icon">
                  <Link to={createPageUrl('DeletedItems')} aria-label={t('Deleted')} data-tooltip={t('Deleted')}>
                    <RiridaTrash size={16} />
                  </Link>
                </Button>
              </>
            )}
            <Button onClick={() => addTask()}>
              <RiridaPlus size={16} />
              {t('Add Task')}
            </Button>
          </>
        }
      />
      <UnsentNotice />
      <RefusedNotice />
      <Tabs
        value={tab}
        onValueChange={tab => {
          // As the links beside the spaces have it, so that these know where the person is.
          const isWide = tab === 'workspace' || tab === 'shared'
          // Choosing Shared gives `tab` and `workspace`, while choosing Personal gives `tab`
          // alone, because spreading `false` adds nothing. The rest of the query is dropped, which
          // is also how a tab change leaves a saved filter.
          setAddress({ tab, ...(isWide && { workspace: getActiveWorkspaceId() }) }, { replace: true })
        }}
      >
        <TabList aria-label={t('My Tasks')}>
          {TABS.map(each => (
            <Tab key={each} value={each}>
              {labels[each]}
            </Tab>
          ))}
        </TabList>
        <TabPanel key={tab} value={tab} className="my-tasks-tab">
          {saved && !saved.isLoading && !saved.error && (
            <Notice
              tone="info"
              action={
                <Button variant="link" onClick={() => setAddress({ tab }, { replace: true })}>
                  {t('Show all')}
                </Button>
              }
            >
              {saved.filter ? t('Only “{0}”', saved.filter.name) : t('This filter was deleted.')}
            </Notice>
          )}
          {saved && (saved.isLoading || saved.error) ? (
            <UnreadRecords error={saved.error} reload={saved.reload} />
          ) : tab === 'today-overdue' ? (
            <DayTasks key={due} wanted={due} {...view} />
          ) : (
            <StatusTasks tab={tab} name={labels[tab]} {...view} />
          )}
        </TabPanel>
      </Tabs>
    </AppPage>
  )
}

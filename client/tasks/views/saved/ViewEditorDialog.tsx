import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { TaskFieldChooser } from '#client/tasks/list/TaskFieldChooser.tsx'
import { useTaskViewFields } from '#client/tasks/list/useTaskViewFields.ts'
import { updateView } from '#client/tasks/views/data.ts'
import { useText } from '#client/tasks/views/saved/copy.ts'
import { ViewFilters } from '#client/tasks/views/saved/ViewFilters.tsx'
import { failAs } from '#client/ui/feedback/failAs.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { normalizeEmail } from '#common/access/principals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { normalizeSortField } from '#common/tasks/taskListSorting.ts'
import { TASK_VIEW_FIELDS, taskViewFieldLabel } from '#common/tasks/viewPreferences.ts'
import { viewPreferencesFromSavedView } from '#common/tasks/views/savedViews.ts'

interface ViewEditorDialogProps {
  view: RecordOf<'View'>
  onClose: () => void
}

const unsortable = ['task_number', 'files', 'comments']
const sortable = TASK_VIEW_FIELDS.filter(({ id }) => !unsortable.includes(id))

/** What a saved view is called, who sees it, and which tasks it shows in which way. */
export default function ViewEditorDialog({ view: opened, onClose }: ViewEditorDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const [tab, setTab] = useState('filters')
  // Only what is changed here is kept apart: what somebody else changes meanwhile stays.
  const { record: view = opened } = useRecord('View', opened.id)
  const [{ name, is_private }, changeView] = useChanges<Pick<RecordOf<'View'>, 'name' | 'is_private'>>(view)
  const [config, changeConfig] = useChanges(view.config_json)
  const [preferences, changePreferences] = useChanges(viewPreferencesFromSavedView(view))
  const { scope_type, scope_id, workspace_id } = view
  const { catalogue } = useTaskViewFields({
    workspaceId: workspace_id,
    listId: scope_type === 'LIST' ? scope_id : undefined,
    spaceId: scope_type === 'SPACE' ? scope_id : undefined,
  })
  const { field = 'updated', direction = 'asc' } = config.sort?.[0] ?? {}

  function sortBy(field: string, direction: 'asc' | 'desc') {
    changeConfig({ sort: [{ field, direction }] })
    changePreferences({ sortField: normalizeSortField(field), sortDirection: direction })
  }

  async function save() {
    await failAs(t('Could not save view'), () =>
      updateView({ view_id: view.id, name, is_private, config_json: { ...config, preferences } }),
    )
    toast({ title: t('View saved') })
  }

  return (
    <FormDialog
      title={t('View Settings')}
      saveLabel={t('Save View')}
      canSave={!!name.trim()}
      save={save}
      onClose={onClose}
      className="md:w-[600px]"
    >
      <FormField label={t('View Name')}>
        <Input dir="auto" maxLength={120} value={name} onChange={event => changeView({ name: event.target.value })} />
      </FormField>
      <Switch
        checked={is_private}
        disabled={normalizeEmail(view.created_by) !== normalizeEmail(user?.email)}
        onCheckedChange={is_private => changeView({ is_private })}
      >
        {t('Private View')}
      </Switch>
      <Tabs value={tab} onValueChange={setTab}>
        <TabList aria-label={t('View Settings')}>
          <Tab value="filters">{t('Filters')}</Tab>
          <Tab value="sort">{t('Sort')}</Tab>
          <Tab value="columns">{t('Columns')}</Tab>
          {view.type === 'BOARD' && <Tab value="board">{t('Board')}</Tab>}
        </TabList>
        <TabPanel value="filters">
          <ViewFilters place={view} filters={config.filters ?? []} onChange={filters => changeConfig({ filters })} />
        </TabPanel>
        <TabPanel value="sort" className="grid gap-md">
          <FormField label={t('Task order')}>
            <Select value={field} onValueChange={field => sortBy(field, direction)}>
              <SelectTrigger>
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                {sortable.map(each => (
                  <SelectItem key={each.id} value={each.id}>
                    {taskViewFieldLabel(each, language)}
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
          </FormField>
          <Switch
            checked={direction === 'desc'}
            onCheckedChange={isReversed => sortBy(field, isReversed ? 'desc' : 'asc')}
          >
            {t('Reverse order')}
          </Switch>
        </TabPanel>
        <TabPanel value="columns" className="grid">
          <TaskFieldChooser
            value={preferences.visibleFields ?? []}
            fields={catalogue}
            onChange={visibleFields => changePreferences({ visibleFields })}
          />
        </TabPanel>
        <TabPanel value="board">
          <FormField label={t('Group By')}>
            <Select
              value={config.board?.columnField ?? 'status_id'}
              onValueChange={columnField =>
                changeConfig({
                  board: { ...config.board, columnField: columnField === 'priority' ? 'priority' : 'status_id' },
                })
              }
            >
              <SelectTrigger>
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                <SelectItem value="status_id">{t('Status')}</SelectItem>
                <SelectItem value="priority">{t('Priority')}</SelectItem>
              </SelectContent>
            </Select>
          </FormField>
        </TabPanel>
      </Tabs>
    </FormDialog>
  )
}

/** Something as it is now, with what has been changed here laid over it. */
function useChanges<Value extends object>(value: Value) {
  const [changes, setChanges] = useState<Partial<Value>>({})
  const change = (more: Partial<Value>) => setChanges(now => ({ ...now, ...more }))
  return [{ ...value, ...changes }, change] as const
}

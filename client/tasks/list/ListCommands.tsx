import { type ComponentProps, type ReactNode, useLayoutEffect, useRef } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/copy.ts'
import type { DownloadedTasks } from '#client/tasks/list/downloadTasks.ts'
import { fitCommands } from '#client/tasks/list/fitCommands.ts'
import { keptLayouts } from '#client/tasks/list/useListLayout.ts'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import { useSortNames } from '#client/tasks/list/useSortNames.ts'
import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { ClosedTasksChip } from '#client/tasks/shared/ClosedTasksChip.tsx'
import { StatusFilter } from '#client/tasks/shared/StatusFilter.tsx'
import { RiridaArrowDown } from '#client/ui/icons/RiridaArrowDown.ts'
import { RiridaArrowUp } from '#client/ui/icons/RiridaArrowUp.ts'
import { RiridaList } from '#client/ui/icons/RiridaList.ts'
import { RiridaListTree } from '#client/ui/icons/RiridaListTree.ts'
import { RiridaRows } from '#client/ui/icons/RiridaRows.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { RiridaSort } from '#client/ui/icons/RiridaSort.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { normalizeSortDirection, type SortDirection, toggleTaskSort } from '#common/tasks/taskListSorting.ts'
import type { TaskViewField, TaskViewPreferences } from '#common/tasks/viewPreferences.ts'

const ViewSettings = lazyPage(() => import('#client/tasks/list/ViewSettings.tsx'), 'ViewSettings')

interface ListCommandsProps {
  /** Stands where people choose among the statuses, if something else sorts the tasks. */
  filters?: ReactNode
  /** The statuses that show, with their tasks. */
  counted: readonly CountedStatus[]
  /** How many tasks are closed, if that is known. */
  closed?: number
  catalogue: readonly TaskViewField[]
  preferences: TaskViewPreferences
  onChange: (patch: Partial<TaskViewPreferences>) => void
  /** How the tasks stand, if not as a plain list. */
  layout?: Pick<ListLayout, 'key' | 'title' | 'icon' | 'hasNoSubtasks' | 'hasOwnOrder'>
  /** Those among which people choose, if not all that a list has. */
  layouts?: readonly (typeof keptLayouts)[number][]
  /** Missing where it always stays the same. */
  onLayout?: (key: string) => void
  /** The tasks that show, for a file. */
  download?: DownloadedTasks
  /** The tasks lie in several places, and subtasks stand among them. */
  hasPlaces?: boolean
  /** Those that only the person sees are among them. */
  hasPersonalTasks?: boolean
  /** Shows what people keep of all this. */
  onArrange: () => void
}

/** Leaves the menu open: people see what comes of it, and go on. */
const Choice = (props: ComponentProps<typeof DropdownMenuRadioItem>) => (
  <DropdownMenuRadioItem onSelect={event => event.preventDefault()} {...props} />
)

/** What of a list shows, and in which order. */
export function ListCommands({
  filters,
  counted,
  closed,
  catalogue,
  preferences,
  onChange,
  layout,
  layouts,
  onLayout,
  download,
  hasPlaces,
  hasPersonalTasks,
  onArrange,
}: ListCommandsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { groupBy, sortField, sortDirection, statusFilters } = preferences
  const sorts = useSortNames(sortField)
  const settings = useLateLayer(ViewSettings.preload)
  const settingsButton = (
    <RiridaIconButton label={t('View settings')} {...(!settings.isLoaded && settings.reach)}>
      <RiridaSliders size={16} />
    </RiridaIconButton>
  )
  const titleOf = ({ title }: Pick<ListLayout, 'title'>) => pickLanguageText(language, ...title)
  const view = layout ? titleOf(layout) : t('List')
  const ViewIcon = layout?.icon ?? RiridaList
  const offered = layouts ?? keptLayouts
  const choices = [
    { key: 'list', title: t('List'), order: 25 },
    ...offered.map(each => ({ ...each, title: titleOf(each) })),
  ].toSorted((one, other) => one.order - other.order)
  const reachLayouts = () => {
    for (const { Layout } of offered) void Layout.preload().catch(() => {}) // says so when it is opened
  }
  const groups = { status: t('Status'), none: t('None') }
  const directions: Record<SortDirection, string> = { asc: t('Ascending'), desc: t('Descending') }
  const sort = sorts.get(sortField) ?? t('Created')
  const Arrow = sortDirection === 'asc' ? RiridaArrowUp : RiridaArrowDown
  const element = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => fitCommands(element.current!)) // any of the words may be another one
  useLayoutEffect(() => {
    const observer = new ResizeObserver(([entry]) => fitCommands(entry!.target as HTMLElement))
    observer.observe(element.current!)
    return () => observer.disconnect()
  }, [])
  return (
    <div ref={element} className="task-commands">
      {filters ?? (
        <StatusFilter counted={counted} value={statusFilters} onChange={statusFilters => onChange({ statusFilters })} />
      )}
      <div className="task-commands-view">
        {onLayout && (
          <DropdownMenu>
            <DropdownMenuTrigger>
              <Chip aria-label={`${t('View')}: ${view}`} onPointerEnter={reachLayouts} onFocus={reachLayouts}>
                <ViewIcon size={14} />
                <span>
                  {t('View')}: <b>{view}</b>
                </span>
              </Chip>
            </DropdownMenuTrigger>
            <DropdownMenuContent align="end">
              <DropdownMenuLabel>{t('View')}</DropdownMenuLabel>
              <DropdownMenuRadioGroup value={layout?.key ?? 'list'} onValueChange={onLayout}>
                {choices.map(({ key, title }) => (
                  <DropdownMenuRadioItem key={key} value={key}>
                    {title}
                  </DropdownMenuRadioItem>
                ))}
              </DropdownMenuRadioGroup>
            </DropdownMenuContent>
          </DropdownMenu>
        )}
        {!layout && !filters && (
          <DropdownMenu>
            <DropdownMenuTrigger>
              <Chip aria-label={`${t('Group')}: ${groups[groupBy]}`}>
                <RiridaRows size={14} />
                <span>
                  {t('Group')}: <b>{groups[groupBy]}</b>
                </span>
              </Chip>
            </DropdownMenuTrigger>
            <DropdownMenuContent align="end">
              <DropdownMenuLabel>{t('Group by')}</DropdownMenuLabel>
              <DropdownMenuRadioGroup
                value={groupBy}
                onValueChange={chosen => onChange({ groupBy: chosen === 'none' ? 'none' : 'status' })}
              >
                <Choice value="status">{groups.status}</Choice>
                <Choice value="none">{groups.none}</Choice>
              </DropdownMenuRadioGroup>
            </DropdownMenuContent>
          </DropdownMenu>
        )}
        {!layout?.hasOwnOrder && (
          <DropdownMenu>
            <DropdownMenuTrigger>
              <Chip aria-label={`${t('Sort')}: ${sort}, ${directions[sortDirection]}`}>
                <RiridaSort size={14} />
                <span>
                  {t('Sort')}: <b>{sort}</b>
                </span>
                <Arrow size={12} />
              </Chip>
            </DropdownMenuTrigger>
            <DropdownMenuContent align="end">
              <DropdownMenuLabel>{t('Sort by')}</DropdownMenuLabel>
              <DropdownMenuRadioGroup
                value={sortField}
                onValueChange={chosen => {
                  if (chosen === sortField) return
                  const next = toggleTaskSort(sortField, sortDirection, chosen)
                  onChange({ sortField: next.field, sortDirection: next.direction })
                }}
              >
                {[...sorts].map(([field, label]) => (
                  <Choice key={field} value={field}>
                    {label}
                  </Choice>
                ))}
              </DropdownMenuRadioGroup>
              <DropdownMenuSeparator />
              <DropdownMenuRadioGroup
                aria-label={t('Sort direction')}
                value={sortDirection}
                onValueChange={chosen => onChange({ sortDirection: normalizeSortDirection(chosen) })}
              >
                <Choice value="asc">{directions.asc}</Choice>
                <Choice value="desc">{directions.desc}</Choice>
              </DropdownMenuRadioGroup>
            </DropdownMenuContent>
          </DropdownMenu>
        )}
        {!layout?.hasNoSubtasks && (
          <Chip
            isSwitch
            aria-pressed={preferences.showSubtasks}
            onClick={() => onChange({ showSubtasks: !preferences.showSubtasks })}
          >
            <RiridaListTree size={14} className="rtl:-scale-x-100" />
            <span>{t('Subtasks')}</span>
          </Chip>
        )}
        <ClosedTasksChip count={closed} />
        {settings.isLoaded ? (
          <ViewSettings
            catalogue={catalogue}
            statuses={counted.map(({ status }) => status)}
            preferences={preferences}
            onChange={onChange}
            layout={layout}
            onLayout={layouts ? undefined : onLayout}
            download={download}
            hasPlaces={hasPlaces}
            hasPersonalTasks={hasPersonalTasks}
            onArrange={onArrange}
            {...settings.layer}
          >
            {settingsButton}
          </ViewSettings>
        ) : (
          settingsButton
        )}
      </div>
    </div>
  )
}

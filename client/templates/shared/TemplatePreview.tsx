import '#client/templates/shared/templates.css'
import { Suspense, useState } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { countByStatus } from '#client/tasks/shared/countByStatus.ts'
import { StatusFilter } from '#client/tasks/shared/StatusFilter.tsx'
import { useText } from '#client/templates/copy.ts'
import { LazyTemplateListPreview } from '#client/templates/LazyTemplateListPreview.ts'
import SpaceCreationPreview from '#client/templates/shared/SpaceCreationPreview.tsx'
import TaskSheet from '#client/templates/TaskSheet.tsx'
import { templateKey } from '#client/templates/templateIdentity.ts'
import { isListTemplate, templateKindLabel } from '#client/templates/templateKinds.ts'
import { templatePreviewRows } from '#client/templates/templatePreviewRows.ts'
import WorkspaceCreationPreview from '#client/templates/WorkspaceCreationPreview.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { NativePreviewFrame } from '#client/ui/preview/NativePreviewFrame.tsx'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import type { ListTemplate, TemplateItem } from '#common/templates/catalogue.ts'

const FormSheet = lazyPage(() => import('#client/templates/FormSheet.tsx'), 'FormSheet')

interface TemplatePreviewProps {
  item: TemplateItem
  /** Those that a list will go by. */
  statuses?: readonly StatusRecord[]
  /** Says all that there is to know, on a page of its own. */
  withPreview?: boolean
}

/** What comes of a template. */
export default function TemplatePreview(props: TemplatePreviewProps) {
  return <Preview key={templateKey(props.item)} {...props} />
}

function Preview({ item, statuses, withPreview }: TemplatePreviewProps) {
  if (isListTemplate(item)) return <ListPreview list={item} statuses={statuses} isWhole={withPreview} />
  if (item.kind === 'space')
    return <SpaceCreationPreview space={{ name: item.name, icon: item.icon, color: item.color }} pack={item} isAlone />
  if (item.kind === 'workspace') return <WorkspaceCreationPreview name={item.name} pack={item} />
  if (item.kind === 'form')
    return (
      <NativePreviewFrame
        label={[item.name, ...(item.aliases ?? [])].join(', ')}
        surfaceClassName="mx-auto max-w-[720px] p-xl"
      >
        <Suspense>
          <FormSheet item={item} />
        </Suspense>
      </NativePreviewFrame>
    )
  return <TaskSheet item={item} />
}

interface ListPreviewProps {
  list: ListTemplate
  statuses?: readonly StatusRecord[]
  isWhole?: boolean
}

const views = ['list', 'board', 'table', 'gantt'] as const

function ListPreview({ list, statuses, isWhole }: ListPreviewProps) {
  const t = useText()
  const { language } = useLanguage()
  const [view, setView] = useState(list.view)
  const [statusFilters, setStatusFilters] = useState<string[]>([])
  const rows = templatePreviewRows(list, statuses)
  return (
    <div className="template-list">
      <p>{list.summary}</p>
      {isWhole && (
        <div className="task-commands">
          <StatusFilter
            counted={countByStatus(rows.statuses, rows.tasks)}
            value={statusFilters}
            onChange={setStatusFilters}
          />
          <SegmentedControl
            ariaLabel={t('View')}
            value={view}
            onValueChange={setView}
            options={views.map(value => ({ value, label: templateKindLabel(value, language) }))}
          />
        </div>
      )}
      <NativePreviewFrame label={[list.name, ...list.tasks].join(', ')}>
        <Suspense>
          <LazyTemplateListPreview list={list} statuses={statuses} view={view} statusFilters={statusFilters} />
        </Suspense>
      </NativePreviewFrame>
      {isWhole && (
        <section>
          <h3>{t('What its tasks say')}</h3>
          <dl>
            {list.tasks.map((title, at) => (
              <div key={title}>
                <dt>{title}</dt>
                <dd>{list.taskDescriptions[at]}</dd>
              </div>
            ))}
          </dl>
        </section>
      )}
    </div>
  )
}

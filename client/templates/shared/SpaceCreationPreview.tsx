import '#client/templates/shared/templates.css'
import { SpaceFolderCard } from '#client/spaces/shared/SpaceFolderCard.tsx'
import { SpaceListCard } from '#client/spaces/shared/SpaceListCard.tsx'
import {
  ScrumBacklogTabs,
  ScrumEmptyNote,
  ScrumGoalNote,
  ScrumToolbar,
} from '#client/sprints/shared/ScrumPresentation.tsx'
import { useText } from '#client/templates/copy.ts'
import { CreationListPage } from '#client/templates/CreationListPage.tsx'
import { templateListPages } from '#client/templates/templateListPages.tsx'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { CreationBrowserPreview, type PreviewPage } from '#client/ui/preview/CreationBrowserPreview.tsx'
import { sampleRecord } from '#client/ui/preview/sampleRecord.ts'
import type { Draft } from '#common/core/records.ts'
import { normalizeConfig } from '#common/sprints/scrumRules.ts'
import type { TemplateItem } from '#common/templates/catalogue.ts'

interface SpaceCreationPreviewProps {
  /** What the form says of the space so far. */
  space: Partial<Draft<'Space'>>
  /** The template that fills it. */
  pack?: TemplateItem
  /** What it begins with otherwise. Of a folder with a list in it, the second name is the list's. */
  firstItem?: { type: 'folder' | 'list' | 'both'; name: string; secondName: string }
  /** No form stands beside it, in which people describe the space and say who may open it. */
  isAlone?: boolean
}

const space_id = 'preview-space'
const nothing = () => {}
const listCard = (id: string, name: string, taskCount?: number) => (
  <SpaceListCard key={id} list={{ ...sampleRecord(id), name, space_id }} taskCount={taskCount} />
)

/** The pages of a space that somebody is about to make. */
export default function SpaceCreationPreview({ space, pack, firstItem, isAlone }: SpaceCreationPreviewProps) {
  const t = useText()
  const name = space.name?.trim() || t('Your space')
  const access = isAlone
    ? undefined
    : space.is_private
      ? t('Access: you and selected people.')
      : t('Access: workspace members.')

  const folderName = !pack && firstItem && firstItem.type !== 'list' ? firstItem.name.trim() || t('New folder') : ''
  const typed = firstItem?.type === 'both' ? firstItem.secondName : firstItem?.name
  const listName = !pack && firstItem && firstItem.type !== 'folder' ? typed?.trim() || t('New list') : ''
  const lists = pack
    ? pack.lists.map(list => listCard(list.id, list.name, list.tasks.length))
    : listName && listCard('list', listName)
  const inside = [folderName, listName, ...(pack?.lists ?? []).map(list => list.name)]

  const emptyList: PreviewPage = {
    id: 'list',
    label: listName,
    description: t('Your list starts empty, ready for tasks.'),
    content: <CreationListPage />,
  }
  const page: PreviewPage = {
    id: 'space',
    label: t('Space'),
    description: access,
    accessibleLabel: [name, access, ...inside].filter(Boolean).join(', '),
    content: (
      <div className="template-place">
        <h4>
          <EntityIcon entity={space} size={24} />
          <bdi>{name}</bdi>
        </h4>
        {folderName && (
          <SpaceFolderCard
            folder={{ ...sampleRecord('preview-folder'), name: folderName, space_id }}
            listCount={listName ? 1 : 0}
          >
            {lists}
          </SpaceFolderCard>
        )}
        {!folderName && lists && <ul className="space-lists">{lists}</ul>}
        {!folderName && !lists && <p>{t('Choose your first folder or list in the next step.')}</p>}
      </div>
    ),
  }
  const sprints: PreviewPage = {
    id: 'sprints',
    label: t('Sprints'),
    description: space.scrum?.sync_space_id
      ? t('Shared dates; this space keeps its own backlog and goal.')
      : t('Independent sprint schedule and backlog.'),
    content: (
      <div className="template-place">
        <ScrumToolbar canManage onRefresh={nothing} onSettings={nothing} />
        <ScrumGoalNote config={normalizeConfig(space.scrum)} canManage />
        <Tabs value="backlog" onValueChange={nothing}>
          <ScrumBacklogTabs count={0} />
          <TabPanel value="backlog">
            <ScrumEmptyNote />
          </TabPanel>
        </Tabs>
      </div>
    ),
  }
  const hasSprints = !!space.scrum?.enabled
  return (
    <CreationBrowserPreview
      previewKey={`${pack?.id ?? firstItem?.type ?? 'appearance'}-${hasSprints ? 'scrum' : 'continuous'}`}
      initialPage={hasSprints && !firstItem ? 'sprints' : 'space'}
      breadcrumb={name}
      note={
        isAlone
          ? undefined
          : t(
              'Browse the preview above. Nothing is created until you save. You can add more lists, views and tasks later.',
            )
      }
      pages={[
        page,
        ...(pack ? templateListPages(pack) : []),
        ...(listName ? [emptyList] : []),
        ...(hasSprints ? [sprints] : []),
      ]}
    />
  )
}

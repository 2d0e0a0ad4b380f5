/*
 * Shows the workspace's tree of spaces, or search results in its place as soon as something is
 * typed. PhoneTree holds the typed text and provides the counts of open tasks through a context,
 * which ListLinks reads for the found lists. FoundPlaces combines two sources, the hierarchy and a
 * search for tasks, and findPlaces reduces them to the branches that are drawn.
 */
import './PhoneTree.css'
import { Fragment, use, useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/shell/home/copy.ts'
import { findPlaces } from '#client/shell/home/findPlaces.ts'
import { spacePath } from '#client/shell/shared/searchResultPath.ts'
import { OpenTasksContext } from '#client/spaces/shared/OpenTasksContext.ts'
import { SpaceTree } from '#client/spaces/shared/SpaceTree.tsx'
import { useHierarchy } from '#client/spaces/shared/useHierarchy.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { useWorkOverview } from '#client/ui/frame/useWorkOverview.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { SidebarListRow } from '#client/ui/sidebar/SidebarListRow.tsx'
import { SidebarRow, SidebarRowLabel } from '#client/ui/sidebar/SidebarRow.tsx'
import type { RecordOf } from '#common/core/records.ts'

/**
 * The spaces of the open workspace with their lists, on a phone, which has no sidebar. Typing finds a list by its name, and by
 * a task in it.
 */
export default function PhoneTree() {
  const t = useText()
  const { overview } = useWorkOverview()
  const workspaceId = useShellContext()?.workspace?.id
  const [typed, setTyped] = useState('')
  // Blanks alone count as nothing typed, so the tree stays.
  const words = typed.trim()
  return (
    <nav aria-label={t('Spaces and Lists')} className="phone-tree">
      <RiridaSearchInput
        aria-label={t('Find a list or task')}
        placeholder={t('Find a list or task')}
        className="mb-sm"
        value={typed}
        onChange={event => setTyped(event.target.value)}
      />
      <OpenTasksContext value={overview?.openTasks}>
        {words ? <FoundPlaces words={words} /> : workspaceId && <SpaceTree workspaceId={workspaceId} />}
      </OpenTasksContext>
    </nav>
  )
}

/**
 * Mounted while there are words, so the task search does not run for an empty field.
 */
function FoundPlaces({ words }: { words: string }) {
  const t = useText()
  const places = useHierarchy()
  // The task search takes the settled text, while findPlaces below takes the words as they are
  // now. Names can therefore match before the tasks for the same words have arrived.
  const text = useSettled(words)
  const tasks = useRecords('Task', { query: { is_archived: false }, text, projection: 'task_plan', limit: 200 })
  // Tasks without a list fall away, since flatMap drops the empty array, and several tasks in one
  // list count once: the list ids a, null, a become a set with just a.
  const withTask = new Set(tasks.records.flatMap(({ list_id }) => list_id ?? []))
  const { spaces, shared } = findPlaces(places, words, withTask)
  // While tasks are still loading, an empty result is not final, as a task may yet bring in its
  // list. The message waits for that, or it would flash up and vanish again.
  if (!spaces.length && !shared.length)
    return tasks.isLoading ? null : <p className="tree-nothing">{t('No Spaces or Lists found.')}</p>
  // The levels mirror the nesting: folders and lists that lie directly in a space get 1, lists
  // within a folder get 2, and spaces and shared lists get none.
  return (
    <>
      {spaces.map(({ space, folders, lists }) => (
        <Fragment key={space.id}>
          <PlaceLink place={space} type="SPACE" to={spacePath({ space_id: space.id })} />
          {folders.map(({ folder, lists }) => (
            <Fragment key={folder.id}>
              <PlaceLink
                place={folder}
                type="FOLDER"
                level={1}
                to={spacePath({ space_id: space.id, folder_id: folder.id })}
              />
              <ListLinks lists={lists} level={2} />
            </Fragment>
          ))}
          <ListLinks lists={lists} level={1} />
        </Fragment>
      ))}
      <ListLinks lists={shared} />
    </>
  )
}

interface PlaceLinkProps {
  place: RecordOf<'Space' | 'Folder'>
  type: 'SPACE' | 'FOLDER'
  level?: number
  to: string
}

const PlaceLink = ({ place, type, level, to }: PlaceLinkProps) => (
  <SidebarRow level={level}>
    <Link to={to}>
      <EntityIcon entity={place} type={type} expanded size={16} />
      <SidebarRowLabel>{place.name}</SidebarRowLabel>
    </Link>
  </SidebarRow>
)

/**
 * Used at three depths, for lists in folders, lists directly in a space, and shared ones.
 */
function ListLinks({ lists, level }: { lists: readonly RecordOf<'List'>[]; level?: number }) {
  const { language } = useLanguage()
  // Has no value until the overview has arrived; the rows then appear without counts. A count of 0
  // is turned into undefined below, so no zero is passed on.
  const openTasks = use(OpenTasksContext)
  return lists.map(list => (
    <SidebarRow key={list.id} level={level}>
      <Link to={createPageUrl('ListView', { list_id: list.id })}>
        <SidebarListRow list={list} language={language} count={openTasks?.[list.id] || undefined} />
      </Link>
    </SidebarRow>
  ))
}

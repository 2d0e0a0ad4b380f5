import type { ReactNode } from 'react'
import { useConversationName } from '#client/chat/shared/conversationName.ts'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import type { RecentItem } from '#client/core/navigation/recentItems.ts'
import { useTasksById } from '#client/core/tasks/useTasksById.ts'
import { useText } from '#client/shell/home/copy.ts'
import { HomeConversationIcon, HomeGlyph } from '#client/shell/home/HomeRow.tsx'
import { useRecentItems } from '#client/shell/home/useRecentItems.ts'
import { useHierarchy } from '#client/spaces/shared/useHierarchy.ts'
import { useListNames } from '#client/ui/destination/useListNames.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { RiridaPlainDocs } from '#client/ui/icons/RiridaPlainDocs.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'

const glyph = (icon: ReactNode) => <HomeGlyph>{icon}</HomeGlyph>

/** What somebody has opened last in a workspace, as it is called now. What is gone, or hidden from them by now, is left out. */
export function useRecentPlaces(workspaceId: string) {
  const t = useText()
  const conversationName = useConversationName()
  const { conversations, isLoading: isLoadingChats } = useConversations()
  const { spaces, shared, isLoading } = useHierarchy()
  const items = useRecentItems(workspaceId)
  const tasks = useTasksById(
    items.flatMap(({ type, id }) => (type === 'TASK' ? id : [])),
    workspaceId,
  )
  const docIds = items.flatMap(({ type, id }) => (type === 'DOC' ? id : []))
  const docs = useRecords('Doc', docIds.length ? { query: { id: docIds }, projection: 'doc_list' } : null, {
    workspaceId,
    isWhole: true,
  })
  const listNames = useListNames()
  const lists = spaces.flatMap(({ space, lists, folders }) => [
    ...lists.map(list => ({ list, subtitle: space.name })),
    ...folders.flatMap(({ folder, lists }) =>
      lists.map(list => ({ list, subtitle: `${space.name} · ${folder.name}` })),
    ),
  ])

  function describe({ type, id }: RecentItem) {
    if (type === 'TASK') {
      const task = tasks.records.find(each => each.id === id)
      const detail = listNames.get(task?.list_id ?? '') ?? t('Tasks')
      return task && { title: task.title, detail, icon: glyph(<RiridaPlainTasks size={16} />) }
    }
    if (type === 'SPACE') {
      const space = spaces.find(each => each.space.id === id)?.space
      return (
        space && {
          title: space.name,
          detail: t('Space'),
          icon: glyph(<EntityIcon entity={space} type="SPACE" size={16} />),
        }
      )
    }
    if (type === 'LIST') {
      const found = lists.find(({ list }) => list.id === id)
      const list = found?.list ?? shared.find(each => each.id === id)
      const icon = glyph(<EntityIcon entity={list} type="LIST" size={16} />)
      return list && { title: list.name, detail: found?.subtitle ?? t('List'), icon }
    }
    if (type === 'DOC') {
      const doc = docs.records.find(each => each.id === id)
      return doc && { title: doc.title, detail: t('Docs'), icon: glyph(<RiridaPlainDocs size={16} />) }
    }
    const channel = conversations.find(each => each.id === id)
    if (!channel) return
    const name = conversationName(channel)
    return {
      title: name,
      detail: channel.type === 'DM' ? t('Direct messages') : `#${name}`,
      icon: <HomeConversationIcon channel={channel} presence="" />,
    }
  }

  return {
    shown: items.flatMap(item => {
      const described = describe(item)
      return described ? { ...described, item } : []
    }),
    isLoading:
      items.length > 0 &&
      (tasks.isLoading || docs.isLoading || (isLoading && !spaces.length) || (isLoadingChats && !conversations.length)),
    expected: items.length,
  }
}

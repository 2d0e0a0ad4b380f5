import { type ReactNode, use, useMemo, useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { useStatusWorkflows } from '#client/core/tasks/useStatusWorkflows.ts'
import { useTasksById } from '#client/core/tasks/useTasksById.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { InboxSubjectContext } from '#client/inbox/InboxSubjectContext.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { nameConversation, type Quotable } from '#common/inbox/quotes.ts'
import type { Quoted } from '#common/inbox/records.ts'
import { createTaskStatusResolver } from '#common/tasks/taskStatusState.ts'

type News = Pick<RecordOf<'InboxItem'>, 'task_id' | 'quoted' | 'source_workspace_id'>

interface InboxSubjectsProps {
  items: readonly News[]
  children: ReactNode
}

/** Reads what some notifications tell of, which are all of one workspace, or of none. One reading answers for a hundred. */
export function InboxSubjects({ workspaceId, items, children }: InboxSubjectsProps & { workspaceId: string }) {
  const around = use(InboxSubjectContext)
  const { language } = useLanguage()
  // What comes from a partner is found in the person's own workspace.
  const home = workspaceId || undefined
  const ids = [...new Set(items.flatMap(item => [item.task_id ?? [], idsQuoted('Task', item)].flat()))]
  const tasks = useTasksById(ids, home)
  const workflows = useStatusWorkflows(home, !!ids.length)
  const comments = useQuoted('Comment', items, home)
  const messages = useQuoted('ChatMessage', items, home)
  const cases = useQuoted('CrmRecord', items, home)
  const guidance = useQuoted('CrmKnowledge', items, home)
  const accounts = useQuoted('CrmServiceAccount', items, home)
  const customers = useQuoted('CrmCustomer', items, home)
  const conversations = useQuoted('CrmConversation', items, home)
  const mails = useQuoted('RetrievedMessage', items, home)
  const responses = useQuoted('FormResponse', items, home)
  const readings = [tasks, comments, messages, cases, guidance, accounts, customers, conversations, mails, responses]
  const isReading = readings.some(({ isLoading }) => isLoading)
  // What the server refuses never comes.
  const isLoading = around.isLoading || isReading || readings.some(({ error }) => error && !isRefusedAccess(error))

  const found = useMemo(() => {
    const statusOf = createTaskStatusResolver(workflows)
    const named = [
      ...[...accounts.records, ...customers.records].map(({ id, name: title }) => ({ id, title })),
      ...conversations.records.map(({ id, label, phone }) => ({
        id,
        title: nameConversation({ label, phone }, language),
      })),
      ...mails.records.map(({ id, parsed }) => ({ id, title: parsed.subject })),
      ...responses.records.map(({ id, excerpt: title }) => ({ id, title })),
    ]
    const said = [...comments.records, ...messages.records.filter(({ deleted_at }) => !deleted_at)]
    return {
      tasks: new Map(tasks.records.map(task => [task.id, { ...task, status: statusOf(task) }])),
      quoted: new Map<string, Quotable>(
        [...tasks.records, ...said, ...cases.records, ...guidance.records, ...named].map(record => [record.id, record]),
      ),
    }
  }, [
    tasks.records,
    workflows,
    comments.records,
    messages.records,
    cases.records,
    guidance.records,
    accounts.records,
    customers.records,
    conversations.records,
    mails.records,
    responses.records,
    language,
  ])
  // It comes all at once, and stays until there is more: each time all rows are drawn anew.
  const [last, setLast] = useState(found)
  if (!isReading && last !== found) setLast(found)
  const { tasks: ownTasks, quoted } = isReading ? last : found
  const known = useMemo(
    () => ({
      tasks: new Map([...around.tasks, ...ownTasks]),
      quoted: new Map([...around.quoted, ...quoted]),
      isLoading,
    }),
    [around, ownTasks, quoted, isLoading],
  )
  return <InboxSubjectContext value={known}>{children}</InboxSubjectContext>
}

/** The same for notifications of several workspaces. */
export function InboxSubjectsOfAll({ items, children }: InboxSubjectsProps) {
  const workspaces = useShellContext()?.workspaces ?? []
  const groups = groupBy(items, ({ source_workspace_id }) => source_workspace_id ?? '')
  // There is one around the other for each workspace, also without news of it: what stands in them then stays when some comes.
  return ['', ...workspaces.map(({ id }) => id)].reduce(
    (inner, id) => (
      <InboxSubjects key={id} workspaceId={id} items={groups.get(id) ?? []}>
        {inner}
      </InboxSubjects>
    ),
    children,
  )
}

const idsQuoted = (entity: Quoted['entity'], { quoted }: News) => (quoted?.entity === entity ? [quoted.id] : [])

function useQuoted<K extends Exclude<Quoted['entity'], 'Task'>>(
  entity: K,
  items: readonly News[],
  workspaceId?: string,
) {
  const id = items.flatMap(item => idsQuoted(entity, item))
  const search = id.length ? { query: { id }, projection: 'words', limit: 100 } : null
  return useRecords<K>(entity, search, { workspaceId, isWhole: true })
}

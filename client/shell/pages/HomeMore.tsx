/*
 * Shows one of several workspace lists as a page, chosen by the mode parameter of the address. A
 * table gives each mode its title, description and component, and HomeMore puts the chosen ones
 * into a common frame. An unknown or missing mode falls back to the chat activity.
 */
import { Link, useSearchParams } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import PhoneTree from '#client/shell/home/PhoneTree.tsx'
import { ConversationList } from '#client/shell/more/ConversationList.tsx'
import { useText } from '#client/shell/more/copy.ts'
import { Customize } from '#client/shell/more/Customize.tsx'
import { MessageList } from '#client/shell/more/MessageList.tsx'
import { TaskList } from '#client/shell/more/TaskList.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'

/**
 * The keys are the values of mode in links, so renaming one breaks the links to it. Titles and
 * descriptions are keys for the translation and are only translated when rendered.
 */
const lists = {
  'chat-activity': {
    title: 'Chat Activity',
    description: 'Recent chat movement across your workspace channels and direct messages.',
    // Made once out here and not during a render: a new function each time would be a new
    // component to React, which would then mount the list afresh.
    Content: () => <MessageList />,
  },
  'drafts-sent': {
    title: 'Drafts & Sent',
    description: 'Your sent messages and any saved draft text we can recover locally.',
    Content: () => <MessageList only="own" />,
  },
  posts: {
    title: 'Posts',
    description: 'Root channel posts across the workspace, ready to open in context.',
    Content: () => <MessageList only="roots" />,
  },
  'all-channels': {
    title: 'All Channels',
    description: 'Every accessible channel in this workspace.',
    Content: ConversationList,
  },
  'all-spaces': {
    title: 'All Spaces',
    description: 'All spaces you can access from the current workspace.',
    Content: PhoneTree,
  },
  'all-tasks': {
    title: 'All Tasks',
    description: 'Every active task in the current workspace.',
    Content: TaskList,
  },
  customize: {
    title: 'Customize',
    description: 'Quick access to sidebar and workspace setup surfaces.',
    Content: Customize,
  },
} as const

/** What a phone's tabs have no room for: each list of the workspace as a page, and the ways to everything else. */
export default function HomeMore() {
  const t = useText()
  const isPhone = usePhoneLayout()
  const mode = useSearchParams()[0].get('mode') ?? ''
  // Only own keys count. A mode such as “toString” would otherwise find something inherited from
  // Object and yield no component.
  const { title, description, Content } =
    lists[Object.hasOwn(lists, mode) ? (mode as keyof typeof lists) : 'chat-activity']
  // Told by the component, not by the mode, so it holds however the entry was reached.
  const isStart = Content === Customize
  // False on the start page itself, which would otherwise link to itself.
  const back = !isStart && (
    <Button asChild variant="link">
      <Link to={createPageUrl('HomeMore', { mode: 'customize' })}>{t('More')}</Link>
    </Button>
  )
  return (
    <AppPage size="narrow">
      {isPhone && isStart ? (
        <AppPageHeader title={t('More')} /> // as its tab is called
      ) : (
        <AppPageHeader eyebrow={back} title={t(title)} description={t(description)} />
      )}
      <Content />
    </AppPage>
  )
}

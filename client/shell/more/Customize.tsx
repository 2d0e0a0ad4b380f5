/*
 * Builds the screen with workspaces, links, notification switches and the closing buttons.
 * Customize first waits for access, import conflicts and channel switches, then draws its sections
 * in one go. Each link section passes its fixed list through useOpenDestinations, which drops what
 * the person may not open. Notifications gets its switches from Customize, while Workspaces reads
 * badges, conversations and unread replies by itself and joins them by workspace id.
 */
import { useState } from 'react'
import { useChannelSwitches } from '#client/account/shared/useChannelSwitches.ts'
import { useSignOut } from '#client/account/shared/useSignOut.tsx'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { UnreadRepliesChip } from '#client/chat/shared/UnreadRepliesChip.tsx'
import { useUnreadReplies } from '#client/chat/shared/useUnreadReplies.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useWorkspaceBadges } from '#client/inbox/shared/useWorkspaceBadges.ts'
import { AddWorkspaceRow } from '#client/shell/more/AddWorkspaceRow.tsx'
import { useText } from '#client/shell/more/copy.ts'
import { type Destination, inWorkspace, quickLinks, settings } from '#client/shell/more/destinations.ts'
import { MoreRow } from '#client/shell/more/MoreRow.tsx'
import { useOpenDestinations } from '#client/shell/more/useOpenDestinations.ts'
import { useViewSwitch } from '#client/shell/simple/useViewSwitch.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import { isSlotFilled } from '#client/ui/frame/Slot.tsx'
import { UnreadHint } from '#client/ui/frame/UnreadHint.tsx'
import { workspaceDisplayName } from '#client/ui/icons/entities/workspaceLook.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { RiridaApps } from '#client/ui/icons/RiridaApps.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaLogout } from '#client/ui/icons/RiridaLogout.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import { RiridaPanelLeft } from '#client/ui/icons/RiridaPanelLeft.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { workspacesOf } from '#common/chat/workspacesOf.ts'

/** Everything that has no tab of its own: workspaces, lists, settings, and the way out. */
export function Customize() {
  const t = useText()
  const signOut = useSignOut()
  // `turn` takes the state that is wanted, so the button below hands it the opposite of
  // `isSimple`.
  const { available, isSimple, busy, turn } = useViewSwitch()
  // Without a workspace to stand in, the section of workspace links goes away, and of the quick
  // links only Support remains.
  const isNowhere = useShellContext()?.isNowhere
  // One record is enough, because only whether an open conflict exists matters here, not how many
  // there are.
  const conflicts = useRecords('ImportConflict', { query: { status: 'OPEN' }, limit: 1 })
  const channels = useChannelSwitches()
  // Switches that are absent without an error are still on their way. An error ends the wait too;
  // otherwise a failed load would keep the skeleton up and Notifications could never offer its
  // retry. In the check below, useWorkspaceAccess has to stay the first operand: behind
  // `isWaiting` the hook would be skipped in some renders, which breaks React's rule of a constant
  // hook order.
  const isWaiting = conflicts.isLoading || (!channels.switches && !channels.error)
  // What is open to the person comes all at once.
  if (useWorkspaceAccess().loading || isWaiting) return <ContentSkeleton />
  // Support passes in every case. The conflict page also needs an open conflict, and the other
  // pages only need a workspace. With a workspace and no conflicts, for example, 'Templates' stays
  // and 'ImportConflicts' goes. This narrows the list before Destinations applies access rules, so
  // passing here does not yet mean that the link is shown.
  const isOfUse = ({ page }: Destination) =>
    page === 'Support' || (!isNowhere && (page !== 'ImportConflicts' || conflicts.records.length > 0))
  // Settings and the last buttons stand outside the `isNowhere` check, so somebody without a
  // workspace can still reach their settings and sign out.
  return (
    <>
      <Workspaces />
      {!isNowhere && <Destinations title={t('In this workspace')} all={inWorkspace} />}
      <Notifications {...channels} />
      <Destinations title={t('Settings')} all={settings} />
      <Destinations title={t('More tools')} all={quickLinks.filter(isOfUse)} />
      <div className="grid gap-sm">
        {isSlotFilled('Launcher') && (
          <Button variant="outline" onClick={() => dispatchAppEvent('ririda:open-launcher', null)}>
            <RiridaApps size={16} />
            {t('All apps')}
          </Button>
        )}
        {available && (
          <Button variant="outline" busy={busy} onClick={() => void turn(!isSimple)}>
            <RiridaPanelLeft size={16} />
            {isSimple ? t('Advanced view') : t('Simple view')}
          </Button>
        )}
        <Button variant="outline" onClick={() => void signOut()}>
          <RiridaLogout size={16} />
          {t('Sign out')}
        </Button>
      </div>
    </>
  )
}

/** Those of these places that there are, and that the person may open. */
function Destinations({ title, all }: { title: string; all: readonly Destination[] }) {
  const t = useText()
  // The hook returns a filter, which is applied at once to the given list. The order of the list
  // is kept.
  const shown = useOpenDestinations()(all)
  // A section whose places are all closed disappears with its header, so no title stands over
  // nothing.
  if (!shown.length) return null
  return (
    <section>
      <SectionHeader title={title} />
      <ul>
        {shown.map(({ title: name, description, page, icon: Icon }) => (
          <MoreRow
            key={name}
            to={`/${page}`}
            icon={<Icon size={20} />}
            title={t(name)}
            detail={description && t(description)}
          />
        ))}
      </ul>
    </section>
  )
}

/** In which ways news from all workspaces reaches the person. */
function Notifications({ switches, reload }: ReturnType<typeof useChannelSwitches>) {
  const t = useText()
  // `switches` can be missing here, since an error also ends the wait in Customize. Then the
  // switch rows are absent, the link to the notification settings stays, and the hint below offers
  // to load again.
  return (
    <section>
      <SectionHeader title={t('Notifications')} />
      <ul>
        {switches?.map(({ channel, label, icon: Icon, isOn, turn }) => (
          <li key={channel}>
            <label className="more-row">
              <span className="more-row-icon">
                <Icon size={20} />
              </span>
              <span className="more-row-title">{label}</span>
              <Switch checked={isOn} onCheckedChange={turn} />
            </label>
          </li>
        ))}
        <MoreRow
          to={createPageUrl('Settings', { section: 'notifications' })}
          icon={<RiridaNotifications size={20} />}
          title={t('What reaches you, and where')}
        />
      </ul>
      {!switches && <UnreadHint onRetry={() => void reload()} />}
    </section>
  )
}

/**
 * The cut comes after sorting, so the open workspace is always among the first ones. With exactly
 * 6 workspaces there is no button for more; with 8, six are shown and the button reveals the other
 * two.
 */
const shownAtFirst = 6

/** The person's workspaces, the open one first. A tap opens another. */
function Workspaces() {
  const t = useText()
  // The non-null assertion means that this must be rendered inside a ShellContext provider.
  // Customize itself tolerates a missing one, but this section does not.
  const { workspace: open, workspaces, openWorkspace } = useShellContext()!
  const badges = useWorkspaceBadges()
  const { conversations } = useConversations()
  const unreadReplies = useUnreadReplies()
  // Adds up unread replies over the conversations of one workspace; a conversation without an
  // entry counts as 0. Two conversations with 2 and 1 unread replies give 3. A conversation that
  // belongs to two workspaces adds its replies to both, so the chips do not sum to a total for the
  // person.
  const repliesIn = (workspaceId: string) =>
    conversations
      .filter(each => workspacesOf(each).includes(workspaceId))
      .reduce((sum, { id }) => sum + (unreadReplies.get(id) ?? 0), 0)
  const [showsAll, setShowsAll] = useState(false)
  // This return has to come after all the hooks above, or their order would change when the first
  // workspace arrives. It also takes away the row that adds a workspace.
  if (!workspaces.length) return null
  // For the open workspace as `a` the result is 0 - 1 = -1, which moves it to the front. The
  // others compare as 0 and keep their order, because the sort is stable. `toSorted` makes a copy,
  // so the array that the shell context shares is not reordered. With none open, nothing moves.
  const inOrder = workspaces.toSorted((a, b) => Number(b.id === open?.id) - Number(a.id === open?.id))
  return (
    <section>
      <SectionHeader title={t('Workspaces')} />
      <ul>
        {inOrder.slice(0, showsAll ? undefined : shownAtFirst).map(workspace => {
          // A workspace without badges counts as zero throughout. Inbox and chat are added into
          // one red badge, while quiet updates keep their own neutral one: inbox 2, chat 3 and
          // quiet 4 show as 5 and 4.
          const { inbox = 0, chat = 0, quiet = 0 } = badges[workspace.id] ?? {}
          // Drives both the pressed state that assistive technology reads and the visible check
          // mark.
          const isOpen = workspace.id === open?.id
          return (
            <li key={workspace.id}>
              <button
                type="button"
                aria-pressed={isOpen}
                className="more-row"
                onClick={() => void openWorkspace(workspace.id)}
              >
                <span className="more-row-icon">
                  <WorkspaceMark workspace={workspace} />
                </span>
                <bdi className="more-row-title">{workspaceDisplayName(workspace)}</bdi>
                <span className="more-row-end flex items-center gap-sm">
                  <ShellCountBadge
                    value={inbox + chat}
                    tone="danger"
                    ariaLabel={
                      inbox + chat === 1
                        ? t('1 unread notification in {0}', workspace.name)
                        : t('{0} unread notifications in {1}', inbox + chat, workspace.name)
                    }
                  />
                  <ShellCountBadge
                    value={quiet}
                    tone="neutral"
                    ariaLabel={
                      quiet === 1
                        ? t('1 quiet chat update in {0}', workspace.name)
                        : t('{0} quiet chat updates in {1}', quiet, workspace.name)
                    }
                  />
                  <UnreadRepliesChip count={repliesIn(workspace.id)} />
                  {isOpen && <RiridaCheck size={16} />}
                </span>
              </button>
            </li>
          )
        })}
        <AddWorkspaceRow />
      </ul>
      {workspaces.length > shownAtFirst && !showsAll && (
        <Button variant="ghost" onClick={() => setShowsAll(true)}>
          {t('Show all workspaces')}
        </Button>
      )}
    </section>
  )
}

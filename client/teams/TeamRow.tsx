import { useNavigate } from 'react-router'
import { useConversations } from '#client/chat/shared/conversations.ts'
import { useOpenConversation } from '#client/chat/shared/useOpenConversation.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/teams/copy.ts'
import { useTeamActions } from '#client/teams/useTeamActions.tsx'
import { RiridaChannels } from '#client/ui/icons/RiridaChannels.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaUserPlus } from '#client/ui/icons/RiridaUserPlus.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Face, PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { TableCell, TableRow } from '#client/ui/table/Table.tsx'
import { bringIntoSight } from '#client/ui/viewport/bringIntoSight.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { RecordOf } from '#common/core/records.ts'
import { interactionChannelId } from '#common/interactions/places.ts'
import { formatMemberCount } from '#common/people/memberCount.ts'
import type { MemberDirectoryEntry } from '#common/people/memberDirectory.ts'
import { slugTeamAlias } from '#common/workspaces/teamAlias.ts'

/** So many faces stand in a row. */
const MOST_FACES = 5

interface TeamRowProps {
  team: RecordOf<'Team'>
  memberOf: ReadonlyMap<string, MemberDirectoryEntry>
  /** An address has led to this team. */
  isNamed: boolean
  /** Whether the person may report on its work. */
  hasReport: boolean
  onPeople: (asks: 'members' | 'leaders') => void
}

/** A team of the list, with what can be done about it. */
export function TeamRow({ team, memberOf, isNamed, hasReport, onPeople }: TeamRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const { canManageTeams } = useWorkspaceAccess()
  const actions = useTeamActions()
  const { open } = useOpenConversation()
  const navigate = useNavigate()
  const { name, alias, source = 'MANUAL', interaction_id } = team
  const channel = useConversations().conversations.find(({ id, team_id }) =>
    interaction_id ? id === interactionChannelId({ id: interaction_id }) : team_id === team.id,
  )
  const isPhone = usePhoneLayout()
  const isShared = !!interaction_id
  const isLocked = isShared || !canManageTeams
  const people = team.member_emails.flatMap(email => memberOf.get(email) ?? [])
  const leads = (team.leader_emails ?? []).flatMap(email => memberOf.get(email)?.name ?? [])
  return (
    <TableRow data-state={isNamed ? 'selected' : undefined} ref={isNamed ? bringIntoSight : undefined}>
      {/* A long name is cut, rather than the table scrolled. */}
      <TableCell className={isPhone ? 'w-full max-w-0' : 'w-2/5 max-w-0'}>
        <span className="flex min-w-0 items-center gap-sm py-xs">
          <Face name={name} size={28} />
          <span className="flex min-w-0 flex-col">
            <bdi title={name} className="truncate font-medium">
              {name}
            </bdi>
            <span className="text-muted">{formatMemberCount(people.length, language)}</span>
            {isPhone && leads.length > 0 && (
              <span className="truncate type-caption text-muted">
                {t('Team Leads')}: <bdi>{leads.join(', ')}</bdi>
              </span>
            )}
          </span>
        </span>
      </TableCell>
      {!isPhone && (
        <>
          <TableCell className="max-w-[160px] truncate">
            <bdi className="block truncate text-muted">{`@${alias || slugTeamAlias(name)}`}</bdi>
          </TableCell>
          <TableCell>
            <Badge variant="outline">
              {isShared ? t('Interaction') : source.toLowerCase() === 'manual' ? t('Manual') : source}
            </Badge>
          </TableCell>
          <TableCell>
            {channel && (
              <RiridaIconButton
                label={isShared ? t('Shared interaction channel') : t('Open the channel of {0}', name)}
                onClick={() => void open(channel.id)}
              >
                <RiridaChannels size={16} />
              </RiridaIconButton>
            )}
          </TableCell>
          <TableCell>
            <span className="flex max-w-[240px] flex-col py-xs">
              <span className="flex items-center gap-xs">
                {people.slice(0, MOST_FACES).map(person => (
                  <PersonAvatar key={person.email} profile={person} size={24} title={person.name} />
                ))}
                <MoreCount count={people.length - MOST_FACES} className="text-muted" />
                <RiridaIconButton
                  label={t('Change who is in {0}', name)}
                  disabled={isLocked}
                  onClick={() => onPeople('members')}
                >
                  <RiridaUserPlus size={16} />
                </RiridaIconButton>
              </span>
              <span className="truncate type-caption text-muted">
                {t('Team Leads')}: <bdi>{leads.join(', ') || '—'}</bdi>
              </span>
            </span>
          </TableCell>
        </>
      )}
      <TableCell>
        <DropdownMenu>
          <DropdownMenuTrigger>
            <RiridaIconButton label={t('Actions for {0}', name)}>
              <RiridaMore size={16} />
            </RiridaIconButton>
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            {isPhone && channel && (
              <DropdownMenuItem onSelect={() => void open(channel.id)}>
                {isShared ? t('Shared interaction channel') : t('Open the channel of {0}', name)}
              </DropdownMenuItem>
            )}
            {hasReport && (
              <DropdownMenuItem
                onSelect={() => void navigate(createPageUrl('Reports', { report_scope: 'team', report_id: team.id }))}
              >
                {t('Task report')}
              </DropdownMenuItem>
            )}
            {interaction_id && (
              <DropdownMenuItem
                onSelect={() =>
                  void navigate(
                    createPageUrl('Interactions', { interaction: interaction_id, interaction_tab: 'people' }),
                  )
                }
              >
                {t('Interaction people and roles')}
              </DropdownMenuItem>
            )}
            <DropdownMenuItem disabled={isLocked} onSelect={() => void actions.rename(team)}>
              {t('Rename')}
            </DropdownMenuItem>
            <DropdownMenuItem disabled={isLocked} onSelect={() => onPeople('members')}>
              {t('Team members')}
            </DropdownMenuItem>
            <DropdownMenuItem disabled={isLocked} onSelect={() => onPeople('leaders')}>
              {t('Team Leads')}
            </DropdownMenuItem>
            <DropdownMenuSeparator />
            <DropdownMenuItem tone="danger" disabled={isLocked} onSelect={() => void actions.remove(team)}>
              {t('Delete team')}
            </DropdownMenuItem>
          </DropdownMenuContent>
        </DropdownMenu>
      </TableCell>
    </TableRow>
  )
}

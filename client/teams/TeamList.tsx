import { useMemo, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useWorkReportScopes } from '#client/planning/shared/useWorkReportScopes.ts'
import { useText } from '#client/teams/copy.ts'
import { TeamDialog } from '#client/teams/TeamDialog.tsx'
import { TeamPeopleDialog } from '#client/teams/TeamPeopleDialog.tsx'
import { TeamRow } from '#client/teams/TeamRow.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTeams } from '#client/ui/icons/RiridaTeams.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { Table, TableBody, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { mentions } from '#common/core/words.ts'
import { isReservedTeamName } from '#common/workspaces/teamAlias.ts'

/** The teams of the workspace, and what can be done about them. */
export default function TeamList() {
  const t = useText()
  const { language } = useLanguage()
  const { canManageTeams } = useWorkspaceAccess()
  const { members } = useMemberDirectory()
  const { records, isLoading, error, reload } = useRecords('Team', { limit: 500 }, { isWhole: true })
  const { answer: reports } = useWorkReportScopes()
  const [address] = useSearchParams()
  const named = address.get('team') ?? address.get('team_id')
  const isPhone = usePhoneLayout()
  const [search, setSearch] = useState('')
  const [isCreating, setIsCreating] = useState(false)
  const [asked, setAsked] = useState<{ id: string; asks: 'members' | 'leaders' } | null>(null)

  const memberOf = useMemo(() => new Map(members.map(member => [member.email, member])), [members])
  const teams = useMemo(
    () =>
      records
        .filter(({ name }) => !isReservedTeamName(name))
        .toSorted((one, other) => one.name.localeCompare(other.name, language)),
    [records, language],
  )
  const found = teams.filter(({ name, alias = '' }) => mentions([name, alias], search))
  const askedTeam = teams.find(({ id }) => id === asked?.id)
  const create = (
    <Button disabled={!canManageTeams} onClick={() => setIsCreating(true)}>
      <RiridaPlus size={16} />
      {t('New team')}
    </Button>
  )
  return (
    <>
      <SectionHeader
        title={t('Teams')}
        description={t('People who are mentioned, and let in, together')}
        action={teams.length > 0 && create}
      />
      {!teams.length && (isLoading || error) && <UnreadRecords error={error} reload={reload} />}
      {!teams.length && !isLoading && !error && (
        <AppEmptyState
          icon={RiridaTeams}
          title={t('No teams yet')}
          description={t('A team has a channel of its own, and gets access to places as a whole.')}
          action={create}
        />
      )}
      {teams.length > 0 && (
        <>
          <RiridaSearchInput
            value={search}
            aria-label={t('Search teams')}
            placeholder={t('Search teams')}
            className="w-auto md:max-w-[280px]"
            onChange={event => setSearch(event.target.value)}
          />
          <Table mobileLayout="table">
            <TableHeader>
              <TableRow>
                <TableHead>{t('Team')}</TableHead>
                {!isPhone && (
                  <>
                    <TableHead>{t('Alias')}</TableHead>
                    <TableHead>{t('Source')}</TableHead>
                    <TableHead>{t('Channel')}</TableHead>
                    <TableHead>{t('Members')}</TableHead>
                  </>
                )}
                <TableHead />
              </TableRow>
            </TableHeader>
            <TableBody>
              {found.map(team => (
                <TeamRow
                  key={team.id}
                  team={team}
                  memberOf={memberOf}
                  isNamed={team.id === named}
                  hasReport={!!reports?.teams.some(({ id }) => id === team.id)}
                  onPeople={asks => setAsked({ id: team.id, asks })}
                />
              ))}
            </TableBody>
          </Table>
          {!found.length && <p className="text-muted">{t('No team fits. Try another name.')}</p>}
        </>
      )}
      {isCreating && <TeamDialog onClose={() => setIsCreating(false)} />}
      {asked && askedTeam && <TeamPeopleDialog team={askedTeam} asks={asked.asks} onClose={() => setAsked(null)} />}
    </>
  )
}

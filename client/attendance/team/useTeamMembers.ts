import { useEffect, useMemo } from 'react'
import { wellbeingApi } from '#client/attendance/shared/wellbeingApi.ts'
import { inOrder, type TeamMember } from '#client/attendance/team/teamMembers.ts'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLeaveNews } from '#client/core/live/useLeaveNews.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { personAvatarUrl, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { groupBy } from '#common/core/groupBy.ts'

const kinds = [
  'AttendanceRecord',
  'AvailabilityRecord',
  'EmployeeShift',
  'LeaveRequest',
  'WorkspaceMembership',
  'BusinessRoleAssignment',
]
const concerns = ({ entity }: EntityChangeEvent) => kinds.includes(entity)

/** Nobody says when people come and go, so it is asked for. */
const INTERVAL_MS = 60_000

/** Everybody who takes part in attendance, as it is with them between two instants of a day. */
export function useTeamMembers(workspaceId: string, { from, to }: { from: string; to: string }) {
  useLeaveNews(workspaceId)
  const { language } = useLanguage()
  const { user } = useAuth()
  const directory = useMemberDirectory()
  const { answer, error, refresh, reload } = useAnswer(
    () => wellbeingApi.wellbeingDashboard({ from, to, __fresh: true }),
    concerns,
    `${from} ${to}`,
  )

  useEffect(() => {
    const look = () => document.hidden || refresh()
    const timer = setInterval(look, INTERVAL_MS)
    document.addEventListener('visibilitychange', look)
    return () => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', look)
    }
  }, [refresh])

  const members = useMemo(() => {
    const known = new Map(directory.members.map(member => [member.email, member]))
    const teamsOf = groupBy(
      directory.teams.flatMap(team => team.member_emails.map(email => ({ email, team }))),
      ({ email }) => email,
    )
    const all = answer?.users.map((person): TeamMember => {
      const entry = known.get(person.email) ?? person
      return {
        ...person,
        name: personName(entry),
        avatarUrl: personAvatarUrl(entry),
        teams: teamsOf.get(person.email)?.map(({ team }) => team) ?? [],
        isMe: person.email === user?.email,
      }
    })
    return all && inOrder(all, language)
  }, [answer, directory.members, directory.teams, user?.email, language])
  return { members, teams: directory.teams, error, reload }
}

import { useText } from '#client/teams/copy.ts'
import { deleteTeam, updateTeam } from '#client/teams/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { RecordOf } from '#common/core/records.ts'

type Team = RecordOf<'Team'>

/** What people do about a team at once. Who belongs to it says a dialog: see `TeamPeopleDialog`. */
export function useTeamActions() {
  const t = useText()
  const { confirm, prompt } = useAppDialogs()
  return {
    async rename({ id: team_id, name: before }: Team) {
      const answer = await prompt({
        title: t('Team name'),
        description: t('Enter the new team name.'),
        defaultValue: before,
        confirmLabel: t('Continue'),
        cancelLabel: t('Cancel'),
      })
      const name = answer ? answer.trim() : ''
      if (!name || name === before) return
      await attempt(() => updateTeam({ team_id, name }), { done: t('Team updated'), failed: t('Team not saved') })
    },

    async remove({ id: team_id, name }: Team) {
      const isSure = await confirm({
        tone: 'danger',
        title: t('Delete team'),
        emphasis: t('Delete team "{0}"?', name),
        description: t('Its people lose what is shared with the team, and its channel. Restoring it brings both back.'),
        confirmLabel: t('Delete'),
        cancelLabel: t('Cancel'),
      })
      if (!isSure) return
      await attempt(() => deleteTeam({ team_id }), { done: t('Team deleted'), failed: t('Team not deleted') })
    },
  }
}

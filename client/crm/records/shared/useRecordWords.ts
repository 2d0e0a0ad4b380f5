import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { FormerStage } from '#common/crm/configuration/records.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'

/** As lists and forms read them too, so that they are read once. */
const all = { sort: 'created_date' } as const

/**
 * What stands for the ids that records hold: the names of stages, queues, people and teams. Stages and teams that are gone keep
 * theirs here, and stand in no list to choose from.
 */
export function useRecordWords() {
  const { language } = useLanguage()
  const { records: pipelines, isLoading } = useRecords('CrmPipeline', all)
  const { records: queues } = useRecords('CrmQueue', all)
  const { teams } = useMemberDirectory()
  const { records: formerTeams } = useRecords('CrmFormerTeam', all)
  const person = usePersonOf()
  return useMemo(() => {
    const stages = new Map<string, FormerStage>(
      pipelines.flatMap(({ stages, former_stages = [] }) => [...former_stages, ...stages].map(each => [each.id, each])),
    )
    return {
      pipelines,
      /** Nobody knows yet which there are. */
      isWaiting: isLoading && !pipelines.length,
      stages,
      /** Those in which a ticket can wait. */
      queues: queues.filter(({ archived }) => !archived).map(({ id, name }): [string, string] => [id, name]),
      queueName: (id?: string | null) => queues.find(queue => queue.id === id)?.name,
      teamName: (id?: string | null) =>
        (teams.find(team => team.id === id) ?? formerTeams.find(({ team_id }) => team_id === id))?.name,
      person,
      status: (value: string) => recordStatusLabel(value, language),
    }
  }, [pipelines, isLoading, queues, person, teams, formerTeams, language])
}

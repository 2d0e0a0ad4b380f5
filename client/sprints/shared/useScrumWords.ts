import { useText } from '#client/sprints/copy.ts'

/** What people call the events of a sprint, and how these stand. */
export function useScrumWords() {
  const t = useText()
  return {
    types: {
      planning: t('Sprint Planning'),
      daily: t('Daily Scrum'),
      review: t('Sprint Review'),
      retrospective: t('Sprint Retrospective'),
    },
    states: { planned: t('Planned'), recorded: t('Outcome recorded'), cancelled: t('Cancelled') },
  }
}

import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'
import { readRatings } from '#server/crm/surveys/readRatings.ts'

const MOST_SURVEYS = 500

offerActivity<'SURVEY_ANSWERED'>({
  async read({ records, newest }, c) {
    const record_id = records.map(({ id }) => id)
    const surveys = record_id.length
      ? await c.list('CrmSurvey', { query: { record_id }, sort: '-updated_date', limit: MOST_SURVEYS })
      : []
    const answered = new Map(surveys.flatMap(survey => (survey.response_id ? [[survey.response_id, survey]] : [])))
    if (!answered.size) return []
    const responses = await c.asSystem.list('FormResponse', { ...newest, query: { id: [...answered.keys()] } })
    const ratings = await readRatings(responses, c)
    return responses.map(({ id, created_date }) => {
      const { record_id: about, name: from, title: name } = answered.get(id)!
      return {
        id,
        created_date,
        created_by: '',
        kind: 'SURVEY_ANSWERED' as const,
        about,
        from,
        name,
        rating: ratings.get(id),
      }
    })
  },
})

import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/surveys/functions.ts'

export const {
  answerPortalSurvey,
  customerFeedback,
  getPortalSurvey,
  inviteToSurvey,
  listPortalSurveys,
  surveyChoices,
} = callable(functions)

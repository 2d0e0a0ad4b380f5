import '#server/crm/surveys/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const formNotOffered = refusal(409, 'CRM_FORM_NOT_OFFERED', 'This form cannot be sent to customers any more.')
export const notPermitted = refusal(409, 'CRM_NOT_PERMITTED', 'This account does not permit service messages.')
export const surveyAnswered = refusal(409, 'CRM_SURVEY_ANSWERED', 'You have answered this already.')
export const alreadyAsked = refusal(409, 'CRM_ALREADY_ASKED', 'This account is asked for that already.')

import { read } from '#common/core/functions.ts'

/** What has come in for one form. */
export interface FormFigures {
  form_id: string
  response_count: number
  /** Of a public form nobody knows who fills it in. */
  submitter_count: number
  /** Some of them, by e-mail: those who have sent the most. */
  submitters: string[]
}

export interface FormsOverview {
  responses: number
  unique_submitters: number
  by_form: FormFigures[]
  /** The latest responses, the newest first. */
  recent: { id: string; form_id: string; submitted_by: string | null; created_date: string }[]
}

/** How many responses are deleted with a form, and how many people are still asked for one. */
export const countFormResponses = read<(input: { form_id: string }) => { responses: number; requests: number }>({
  staleIfError: false,
})

/** What has come in for the forms that the person looks after. Of others they learn nothing. */
export const getFormsOverview = read<(input: { workspace_id: string }) => FormsOverview>({ staleIfError: false })

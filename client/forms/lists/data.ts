import { entities } from '#client/core/data/entities.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as definitions from '#common/forms/definitions/functions.ts'
import * as functions from '#common/forms/lists/functions.ts'

export const { countFormResponses, getFormsOverview } = callable(functions)
export const { deleteForm } = callable(definitions, {
  deleteForm: { plan: ({ form_id: id }) => ({ entity: 'Form', action: 'deleted', id }) },
})

export const addStar = (form_id: string) => entities.FormStar.create({ form_id })
export const removeStar = (id: string) => entities.FormStar.delete(id)

import { Fragment, type ReactNode } from 'react'
import { FormFields } from '#client/forms/shared/FormFields.tsx'
import { FormAnswer, FormRuntimeField } from '#client/forms/shared/FormRuntimeField.tsx'
import { clampFieldWidth } from '#common/forms/formElements.ts'
import { formDirection, type FormElement } from '#common/forms/schema.ts'
import { visibleFormFields } from '#common/forms/visibleFormFields.ts'
import type { FormResponseDetails } from '#common/forms/workflow/functions.ts'

// It comes while the response is read.
FormAnswer.preload().catch(() => {})

interface ResponseSheetProps {
  details: {
    response: Pick<FormResponseDetails['response'], 'submitted_data'>
    version: Pick<FormResponseDetails['version'], 'schema_json'>
    form: { id: string; workspace_id?: string | null }
  }
  /** Stands above it already. */
  title?: string
  /** These stand elsewhere, since somebody is answering them. */
  except?: readonly string[]
  /** What else is to be said of a field. */
  drawBelow?: (field: FormElement) => ReactNode
}

/** What somebody has answered, in the layout of the form. */
export function ResponseSheet({ details, title, except = [], drawBelow }: ResponseSheetProps) {
  const { response, version, form } = details
  const { pages } = version.schema_json
  const answers = response.submitted_data
  const shown = new Set(visibleFormFields(version.schema_json, answers))
  const isShown = (field: FormElement) =>
    shown.has(field) && !except.includes(field.id) && !(field.type === 'TITLE' && field.label.trim() === title?.trim())
  return (
    <div dir={formDirection(version.schema_json)} className="response-sheet">
      <FormFields>
        {pages.map(page => (
          <Fragment key={page.id}>
            {pages.length > 1 && page.title && (
              <h2 className="form-field">
                <bdi>{page.title}</bdi>
              </h2>
            )}
            {page.elements.filter(isShown).map(field => {
              const below = drawBelow?.(field)
              const drawn = (
                <FormRuntimeField
                  key={field.id}
                  field={below ? { ...field, width: 4 } : field}
                  value={answers[field.id]}
                  workspaceId={form.workspace_id}
                  readOnly
                />
              )
              return below ? (
                <div key={field.id} className="form-field" data-width={clampFieldWidth(field.width)}>
                  {drawn}
                  {below}
                </div>
              ) : (
                drawn
              )
            })}
          </Fragment>
        ))}
      </FormFields>
    </div>
  )
}

import { FormFields } from '#client/forms/shared/FormFields.tsx'
import { FormRuntimeField } from '#client/forms/shared/FormRuntimeField.tsx'
import { visibleFormFields } from '#common/forms/visibleFormFields.ts'
import type { FormResponseDetails } from '#common/forms/workflow/functions.ts'

interface ResponseSheetProps {
  details: {
    response: Pick<FormResponseDetails['response'], 'submitted_data'>
    version: Pick<FormResponseDetails['version'], 'schema_json'>
    form: { id: string; workspace_id?: string | null }
  }
  /** Stands elsewhere, since somebody is answering it. */
  except?: string
}

/** What somebody has answered, in the layout of the form. */
export const ResponseSheet = ({ details: { response, version, form }, except }: ResponseSheetProps) => (
  <div dir={version.schema_json.layout?.direction}>
    <FormFields>
      {visibleFormFields(version.schema_json, response.submitted_data).map(
        field =>
          field.id !== except && (
            <FormRuntimeField
              key={field.id}
              field={field}
              value={response.submitted_data[field.id]}
              workspaceId={form.workspace_id}
              readOnly
            />
          ),
      )}
    </FormFields>
  </div>
)

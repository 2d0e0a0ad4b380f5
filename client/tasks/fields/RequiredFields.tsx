import { useState } from 'react'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { CustomFieldInputs } from '#client/tasks/create/CustomFieldInputs.tsx'
import { useText } from '#client/tasks/fields/copy.ts'
import { fieldKindOf } from '#client/tasks/fields/fieldTypes.ts'
import { missingFields } from '#client/tasks/fields/missingFields.ts'
import { discardNewFieldFiles, hasNewFieldFiles, sendNewFieldFiles } from '#client/tasks/fields/newFieldFiles.ts'
import type { RequiredQuestion, RequiredValues } from '#client/tasks/shared/useRequiredFields.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'

interface RequiredFieldsProps extends RequiredQuestion {
  onClose: () => void
}

/** Asks for the fields that a new task must have, where people write no more than its title. */
export default function RequiredFields({ place, fields, count, onAnswer, onClose }: RequiredFieldsProps) {
  const t = useText()
  const [newTaskId] = useState(() => newClientRequestId('task'))
  const [values, setValues] = useState<RequiredValues>({})
  const fileFields = fields.filter(({ field_type }) => fieldKindOf(field_type) === 'files')
  return (
    <FormDialog
      title={t('Every task here needs this')}
      description={count > 1 ? t('It holds for all {0} new tasks.', count) : undefined}
      saveLabel={count > 1 ? t('Add {0} tasks', count) : t('Add task')}
      save={async () => {
        const [missing] = missingFields(fields, values, field => hasNewFieldFiles(newTaskId, field))
        if (missing) throw new Error(t('Please fill in “{0}”.', missing.name))
        await sendNewFieldFiles(newTaskId, fileFields, async files => onAnswer({ ...values, ...files }))
      }}
      onClose={() => {
        discardNewFieldFiles(newTaskId, fileFields)
        onAnswer(null) // says nothing any more once there was an answer
        onClose()
      }}
    >
      <dl className="task-properties">
        <CustomFieldInputs
          isRequired
          newTaskId={newTaskId}
          place={place}
          values={values}
          onChange={(id, value) => setValues(now => ({ ...now, [id]: value }))}
        />
      </dl>
    </FormDialog>
  )
}

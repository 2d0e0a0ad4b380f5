import './Forms.css'
import { memo, Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { controls, visitorControls } from '#client/forms/shared/controls.tsx'
import type { FormControlProps, ShownElement } from '#client/forms/shared/formField.ts'
import { useProblemText } from '#client/forms/shared/useProblemText.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import type { FormProblem } from '#common/forms/checkFormAnswers.ts'
import { clampFieldWidth, localizedSchemaText, resolveFieldAlignment } from '#common/forms/formElements.ts'

/** Whoever only fills in a form does not wait for it. */
export const FormAnswer = lazyPage(() => import('#client/forms/shared/FormAnswer.tsx'), 'FormAnswer')

export interface FormRuntimeFieldProps extends Omit<FormControlProps, 'field' | 'onChange'> {
  field: ShownElement
  /** Missing where nobody answers. */
  onChange?: (answer: unknown) => void
  /** Shows the answer. */
  readOnly?: boolean
  hideLabel?: boolean
  /** What `checkFormAnswers` has found. */
  problem?: FormProblem
}

/** One element of a form, to fill it in or to read it. */
export const FormRuntimeField = memo(function FormRuntimeField(props: FormRuntimeFieldProps) {
  const { field, value, onChange, readOnly, hideLabel, problem, ...more } = props
  const { language } = useLanguage()
  const explain = useProblemText()
  const { id = '', type, required, logoDataUrl } = field
  const text = (key: string) => localizedSchemaText(field, key, language)
  const label = text('label')
  const alignment = resolveFieldAlignment(field, language)
  const frame = {
    className: 'form-field',
    'data-width': clampFieldWidth(field.width),
    'data-alignment': alignment,
    'data-field': id || undefined,
    dir: { left: 'ltr', right: 'rtl', center: undefined }[alignment],
  }
  const element = { ...field, id, label, placeholder: text('placeholder') }

  if (type === 'TITLE') return <h1 {...frame}>{label}</h1>
  if (type === 'SECTION') return <h2 {...frame}>{label}</h2>
  if (type === 'LOGO')
    return (
      logoDataUrl && (
        <div {...frame}>
          <img src={logoDataUrl} alt={label} className="form-logo" />
        </div>
      )
    )
  if (readOnly || !onChange) {
    const answer = (
      <Suspense>
        <FormAnswer field={element} value={value} />
      </Suspense>
    )
    if (hideLabel) return answer
    return (
      <div {...frame}>
        <div className="form-answer-label">
          <bdi>{label}</bdi>
        </div>
        {answer}
      </div>
    )
  }

  const Control = (more.isPublic && visitorControls[type]) || controls[type]!
  return (
    <div {...frame} data-bare={hideLabel || undefined}>
      <FormField
        label={
          <>
            {label} {required && <b aria-hidden>*</b>}
          </>
        }
        hint={text('helpText') || undefined}
        error={problem && <bdi>{explain(problem)}</bdi>}
      >
        <Suspense fallback={<div className="rd-field" />}>
          <Control field={element} value={value} onChange={onChange} {...more} />
        </Suspense>
      </FormField>
    </div>
  )
})

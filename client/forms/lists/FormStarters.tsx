import '#client/forms/lists/Lists.css'
import { type CSSProperties, useState } from 'react'
import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/forms/lists/copy.ts'
import { NewFormDialog } from '#client/forms/lists/NewFormDialog.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import type { formStarters } from '#common/forms/starters.ts'

/** What a new form can begin with. */
export function FormStarters() {
  const t = useText()
  const navigate = useNavigate()
  const [chosen, setChosen] = useState<{ template_type: string; name: string }>()
  const starters: [type: keyof typeof formStarters, letter: string, tint: string, name: string, about: string][] = [
    ['custom', 'F', 'var(--rd-text-muted)', t('Blank Form'), t('Build from scratch with full layout control.')],
    ['feedback', 'S', '#EAB308', t('Feedback'), t('Collect ratings and open feedback.')],
    ['project_intake', 'P', '#3B82F6', t('Project Intake'), t('Capture project requests with priorities.')],
    ['job_application', 'J', '#A855F7', t('Job Application'), t('Accept CVs and candidate information.')],
    ['it_requests', 'I', '#14B8A6', t('IT Request'), t('Triage support requests into tasks.')],
  ]
  return (
    <>
      <SectionHeader title={t('Start a form')} />
      <div className="form-starters">
        {starters.map(([template_type, letter, tint, name, about]) => (
          <button
            type="button"
            key={template_type}
            onClick={() => setChosen({ template_type, name })}
            className="form-starter"
            style={{ '--tint': tint } as CSSProperties}
          >
            <i aria-hidden>{letter}</i>
            <b>{name}</b>
            <small>{about}</small>
          </button>
        ))}
      </div>
      {chosen && (
        <NewFormDialog
          title={chosen.name}
          build={list_id =>
            void navigate(createPageUrl('FormBuilder', { list_id, template_type: chosen.template_type }))
          }
          onClose={() => setChosen(undefined)}
        />
      )}
    </>
  )
}

import '#client/forms/lists/Lists.css'
import { Children, type CSSProperties, type ReactNode, useEffect, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/lists/copy.ts'
import { NewFormDialog } from '#client/forms/lists/NewFormDialog.tsx'
import { useFormPlaces } from '#client/forms/shared/useFormPlaces.ts'
import { RiridaAttachment } from '#client/ui/icons/RiridaAttachment.ts'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import type { formStarters } from '#common/forms/starters.ts'

type Starter = keyof typeof formStarters

/** What a new form can begin with. An address with `create` asks for an empty one. */
export function FormStarters() {
  const t = useText()
  const { language } = useLanguage()
  const navigate = useNavigate()
  const [address, setAddress] = useSearchParams()
  const [chosen, setChosen] = useState<Starter>()
  const { mayMake } = useFormPlaces()
  const isAsked = address.get('create') === '1'
  if (isAsked && !chosen) setChosen('custom')
  useEffect(() => {
    if (!isAsked) return
    setAddress(
      now => {
        now.delete('create')
        return now
      },
      { replace: true },
    )
  }, [isAsked, setAddress])

  const starters: [type: Starter, letter: string, tint: string, name: string, about: string][] = [
    ['custom', 'F', 'var(--rd-text-muted)', t('Blank Form'), t('Build from scratch with full layout control.')],
    ['feedback', 'S', '#EAB308', t('Feedback'), t('Collect ratings and open feedback.')],
    ['project_intake', 'P', '#3B82F6', t('Project Intake'), t('Capture project requests with priorities.')],
    ['job_application', 'J', '#A855F7', t('Job Application'), t('Accept CVs and candidate information.')],
    ['it_requests', 'I', '#14B8A6', t('IT Request'), t('Triage support requests into tasks.')],
  ]
  return (
    <section className="flex flex-col gap-md">
      <SectionHeader title={t('Start a form')} />
      {mayMake ? (
        <div className="form-starters">
          {starters.map(([type, letter, tint, name, about]) => (
            <button
              type="button"
              key={type}
              onClick={() => setChosen(type)}
              className="form-starter"
              style={{ '--tint': tint } as CSSProperties}
            >
              <span aria-hidden className="form-starter-view">
                <span className="form-starter-paper" data-blank={type === 'custom' || undefined}>
                  {type !== 'custom' && <b>{language === 'en' ? letter : Array.from(name)[0]}</b>}
                  {drawings[type]}
                </span>
              </span>
              <strong>{name}</strong>
              <small>{about}</small>
            </button>
          ))}
        </div>
      ) : (
        <p className="text-muted">{t('There is no form list in which you may make forms. Ask an admin for one.')}</p>
      )}
      {chosen && (
        <NewFormDialog
          title={starters.find(([type]) => type === chosen)![3]}
          build={list_id => void navigate(createPageUrl('FormBuilder', { list_id, template_type: chosen }))}
          onClose={() => setChosen(undefined)}
        />
      )}
    </section>
  )
}

const wide = (width: number) => ({ '--wide': `${width}%` }) as CSSProperties
/** Words, darker where they are a name. */
const words = (width: number, isName = false) => (
  <i className={isName ? 'form-drawn-name' : 'form-drawn-words'} style={wide(width)} />
)
const field = (width = 100) => <i className="form-drawn-field" style={wide(width)} />
const line = (...parts: ReactNode[]) => <span className="form-drawn-line">{Children.toArray(parts)}</span>

/** What each of them looks like, from afar. */
const drawings: Record<Starter, ReactNode> = {
  custom: (
    <span className="form-starter-plus">
      <RiridaPlus size={16} />
    </span>
  ),
  feedback: (
    <>
      {words(54, true)}
      {line(
        ...[1, 2, 3, 4, 5].map(star => (
          <RiridaStar key={star} size={13} className={star < 5 ? 'fill-current' : undefined} />
        )),
      )}
      {field()}
      {field()}
    </>
  ),
  project_intake: (
    <>
      {words(68, true)}
      {field()}
      {line(<RiridaFlag key="flag" size={13} className="fill-current" />, words(44))}
      {field()}
    </>
  ),
  job_application: (
    <>
      {words(60, true)}
      {line(field(50), field(50))}
      {line(<RiridaAttachment key="file" size={13} />, words(56))}
      {field()}
    </>
  ),
  it_requests: (
    <>
      {words(46, true)}
      {line(<i key="on" className="form-drawn-choice" data-on />, words(44))}
      {line(<i key="off" className="form-drawn-choice" />, words(58))}
      {line(<i key="off" className="form-drawn-choice" />, words(36))}
    </>
  ),
}

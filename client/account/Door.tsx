import { type ReactNode, type SubmitEvent, useState } from 'react'
import { Orbits } from '#client/account/Orbits.tsx'
import { useText } from '#client/account/pages/copy.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Brand } from '#client/ui/Brand.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { languageNames, languages } from '#common/core/text/language.ts'

interface DoorProps {
  title: string
  description: string
  /** What the button says, and while the server is asked. */
  action: string
  busyAction: string
  /** Signs the person in. */
  enter: (typed: { email: string; password: string }) => Promise<unknown>
  passwordHint?: string
  /** Fields before the password. */
  children?: ReactNode
}

/** Where people come in, with their password. */
export function Door({ title, description, action, busyAction, enter, passwordHint, children }: DoorProps) {
  const { language, setLanguage } = useLanguage()
  const t = useText()
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  async function submit(event: SubmitEvent<HTMLFormElement>) {
    event.preventDefault()
    if (isBusy) return
    const form = event.currentTarget
    const typed = new FormData(form)
    setIsBusy(true)
    setProblem(undefined)
    try {
      const [email = '', password = ''] = ['username', 'password'].map(name => (typed.get(name) ?? '') as string)
      await enter({ email: email.trim(), password })
    } catch (error) {
      setProblem(error)
      form.querySelector<HTMLInputElement>('[name=password]')?.select()
    } finally {
      setIsBusy(false)
    }
  }

  const problemText = problem
    ? requestErrorText(problem, language, t('Signing in has failed. Please try again.'))
    : undefined
  return (
    <main className="grid min-h-dvh lg:grid-cols-2">
      <div className="grid grid-rows-[auto_1fr] bg-bg-elevated px-xl py-lg md:m-sm md:rounded-xl md:border md:border-grid md:px-2xl md:py-xl md:shadow-soft">
        <header className="flex items-center justify-between">
          <Brand />
          <nav aria-label={t('Language')} className="flex gap-xs">
            {languages.map(each => (
              <Chip key={each} lang={each} aria-pressed={each === language} onClick={() => setLanguage(each)}>
                {languageNames[each]}
              </Chip>
            ))}
          </nav>
        </header>

        <div className="mt-3xl w-full max-w-[344px] justify-self-center md:mt-0 md:self-center">
          <h1 className="type-h1">{title}</h1>
          <p className="mt-xs text-muted">{description}</p>
          <form onSubmit={event => void submit(event)} className="mt-xl grid gap-lg">
            {children}
            <FormField label={t('Password')} hint={passwordHint} error={problemText}>
              <Input
                type="password"
                name="password"
                autoComplete={passwordHint ? 'new-password' : 'current-password'}
                required
              />
            </FormField>
            <Button size="lg" busy={isBusy}>
              {isBusy ? busyAction : action}
            </Button>
          </form>
        </div>
      </div>
      <Orbits />
    </main>
  )
}

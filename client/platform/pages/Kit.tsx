import { type ComponentType, use } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { showPointerStates } from '#client/ui/kit/pointerStates.ts'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { useTheme } from '#client/ui/theme/ThemeProvider.tsx'
import { languageNames } from '#common/core/text/language.ts'

/** Every Something.kit.tsx of the client, wherever it lies, is a sheet of this page: its default export draws it. */
const files = import.meta.glob<ComponentType>('../../**/*.kit.tsx', { import: 'default' })

/** None where the server does not show them. */
async function loadSheets() {
  if (!(await fetch('/api/kit')).ok) return
  showPointerStates()
  return Promise.all(
    Object.entries(files).map(async ([file, load]) => ({
      name: /\/([^/]+)\.kit\.tsx$/.exec(file)![1]!.replace(/(?<=[a-z])(?=[A-Z])/g, ' '),
      Sheet: await load(),
    })),
  )
}
const loading = loadSheets()

export default function Kit() {
  const theme = useTheme()
  const { language, setLanguage } = useLanguage()
  const sheets = use(loading)
  if (!sheets) return <p className="p-xl">There is nothing at this address.</p>

  return (
    <main className="mx-auto grid max-w-[1184px] gap-xl py-2xl md:px-xl">
      <header className="flex flex-wrap items-center gap-sm px-lg md:px-0">
        <h1 className="me-auto type-h1">Kit</h1>
        <Choice label="Language" value={language} options={languageNames} onChoose={setLanguage} />
        <Choice
          label="Theme"
          value={theme.themeMode}
          options={named(theme.themeModeOptions)}
          onChoose={theme.setThemeMode}
        />
        <Choice
          label="Colours"
          value={theme.colorScheme}
          options={named(theme.colorSchemeOptions.map(({ key }) => key))}
          onChoose={theme.setColorScheme}
        />
        <Choice
          label="Text size"
          value={theme.fontScale}
          options={named(theme.fontScaleOptions.map(({ key }) => key))}
          onChoose={theme.setFontScale}
        />
      </header>
      <div key={language} className="overflow-hidden bg-bg-elevated shadow-soft md:rounded-xl">
        {sheets.map(({ name, Sheet }) => (
          <section
            key={name}
            className="grid gap-lg border-b p-lg md:grid-cols-[144px_minmax(0,1fr)] md:gap-xl md:p-2xl"
          >
            <h2 className="type-h3">{name}</h2>
            <div className="grid min-w-0 gap-lg">
              <Sheet />
            </div>
          </section>
        ))}
      </div>
    </main>
  )
}

const named = (keys: readonly string[]) =>
  Object.fromEntries(keys.map(key => [key, key[0]!.toUpperCase() + key.slice(1)]))

interface ChoiceProps {
  label: string
  value: string
  options: Record<string, string>
  onChoose: (value: string) => void
}

function Choice({ label, value, options, onChoose }: ChoiceProps) {
  return (
    <Select value={value} onValueChange={onChoose}>
      <SelectTrigger aria-label={label} className="w-auto">
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {Object.entries(options).map(([key, name]) => (
          <SelectItem key={key} value={key}>
            {name}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}

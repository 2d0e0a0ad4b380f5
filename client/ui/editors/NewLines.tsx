import './editors.css'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useNewLines } from '#client/ui/editors/useNewLines.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'

interface NewLinesProps {
  label: string
  placeholder: string
  draft: string
  onAdd: Parameters<typeof useNewLines>[1]
  /** Whether leaving the field adds what stands in it. */
  addsOnLeave?: boolean
}

/** Takes one short text after another, each with Enter: see `useNewLines`. */
export function NewLines({ label, placeholder, draft, onAdd, addsOnLeave }: NewLinesProps) {
  const { text, write, add, pasteLines, problem } = useNewLines(draft, onAdd)
  return (
    <form
      className="new-lines"
      onSubmit={event => {
        event.preventDefault()
        add()
      }}
    >
      <RiridaPlus size={16} />
      <input
        dir={text ? 'auto' : undefined}
        aria-label={label}
        placeholder={placeholder}
        value={text}
        onChange={event => write(event.target.value)}
        onPaste={pasteLines}
        onBlur={addsOnLeave ? add : undefined}
        enterKeyHint="done"
      />
      {!!problem && <p role="alert">{localizeUiError(problem)}</p>}
    </form>
  )
}

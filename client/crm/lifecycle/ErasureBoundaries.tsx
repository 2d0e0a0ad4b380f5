/*
 * Lists what an erasure removes and what it leaves, as fixed text that takes no data. The first
 * item, with the trash icon, names what is erased; the texts in `staying` share the archive icon.
 */
import { useText } from '#client/crm/lifecycle/copy.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'

/** What goes with an erasure, and what stays. */
export function ErasureBoundaries() {
  const t = useText()
  // Each text is also its React key, so no two may read the same in a language.
  const staying = [
    t('Accounting, issued quotes, mail and message/consent evidence remain with their native owners.'),
    t(
      'Cases, Tasks, files, custom properties and immutable audit/import provenance follow the declared protected-evidence policy.',
    ),
    t(
      'Original IDs and minimal tombstones remain to prevent restoration. Remote provider deletion requires a separate reviewed operation.',
    ),
  ]
  return (
    <ul className="erasure-boundaries">
      <li>
        <RiridaTrash size={16} className="text-danger" />
        {t('Erases canonical profile names and all active or retired contact details.')}
      </li>
      {staying.map(text => (
        <li key={text}>
          <RiridaArchive size={16} className="text-muted" />
          {text}
        </li>
      ))}
    </ul>
  )
}

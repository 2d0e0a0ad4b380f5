import { useEffect, useState } from 'react'
import { useText } from '#client/documents/scanner/copy.ts'
import type { Scanner } from '#client/documents/scanner/createScanner.ts'
import type { ScanPage } from '#client/documents/scanner/scan.ts'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'

/** So long nobody has changed anything. */
const REST_MS = 160

/** The page as it will be in the file. */
export function ScanPreview({ scanner, page }: { scanner: Scanner; page: ScanPage }) {
  const t = useText()
  const [address, setAddress] = useState('')
  const { id, corners, settings } = page
  useEffect(() => {
    let isWanted = true
    let made = ''
    const timer = setTimeout(() => {
      scanner.renderPreview(page).then(
        jpeg => {
          if (!isWanted) return
          made = URL.createObjectURL(jpeg)
          setAddress(made)
        },
        () => isWanted && scanner.show({ error: t => t('Preview failed. Please try again.') }),
      )
    }, REST_MS)
    return () => {
      isWanted = false
      clearTimeout(timer)
      URL.revokeObjectURL(made)
      setAddress('')
    }
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- whether it is chosen changes nothing in the picture
  }, [scanner, id, corners, settings])
  return address ? (
    <img src={address} alt={t('Scanned page')} className="scan-result" />
  ) : (
    <Spinner label={t('Preparing preview…')} />
  )
}

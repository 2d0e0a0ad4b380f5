import { RiridaCloud } from '#client/ui/icons/RiridaCloud.ts'
import { RiridaDatabase } from '#client/ui/icons/RiridaDatabase.ts'
import { RiridaHardDrive } from '#client/ui/icons/RiridaHardDrive.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaServer } from '#client/ui/icons/RiridaServer.ts'
import { RiridaUpload } from '#client/ui/icons/RiridaUpload.ts'

const icons: Record<string, typeof RiridaCloud | undefined> = {
  upload: RiridaUpload,
  link: RiridaLink,
  velodrive: RiridaHardDrive,
  google: RiridaCloud,
  onedrive: RiridaCloud,
  dropbox: RiridaCloud,
  box: RiridaCloud,
  webdav: RiridaServer,
  s3: RiridaDatabase,
}

/** Where a file lies. Words beside it say the same. */
export function DriveProviderIcon({ provider, className }: { provider: string; className?: string }) {
  const Icon = icons[provider] ?? RiridaHardDrive
  return <Icon size={14} aria-hidden className={className} />
}

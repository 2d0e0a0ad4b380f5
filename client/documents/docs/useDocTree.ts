import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { localizeBuiltinListName } from '#client/ui/destination/localizeBuiltinListName.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { getDocTree } from '#common/documents/docs/docTree.ts'

const whole = { isWhole: true }

/** All documents and folders of the workspace that the person sees, kept up to date. */
export function useDocTree() {
  const { language } = useLanguage()
  const docs = useRecords('Doc', { projection: 'doc_list', limit: 500 }, whole)
  const folders = useRecords('DocFolder', { limit: 500 }, whole)
  const isElsewhere = docs.records.some(({ scope_type }) => scope_type !== 'WORKSPACE')
  const places = usePlaces(undefined, !isElsewhere)
  const nodes = useMemo(() => {
    const named = [...places.spaces, ...places.folders, ...places.lists].map(({ id, name }) => {
      return [id, localizeBuiltinListName(name, language)] as const
    })
    return getDocTree({ docs: docs.records, folders: folders.records, places: new Map(named) }, language)
  }, [docs.records, folders.records, places.spaces, places.folders, places.lists, language])
  return {
    nodes,
    isLoading: docs.isLoading || folders.isLoading,
    error: docs.error ?? folders.error,
    reload: () => {
      docs.reload()
      folders.reload()
    },
  }
}

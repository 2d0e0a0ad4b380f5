import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
  CommandSeparator,
} from '#client/ui/command/Command.tsx'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaTag } from '#client/ui/icons/RiridaTag.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'

export default function Commands() {
  const find = say('Find an action', 'یافتن اقدام', 'Eylem bulun')
  return (
    <Popover>
      <PopoverTrigger>
        <Button variant="outline" className="justify-self-start">
          {find}
        </Button>
      </PopoverTrigger>
      <PopoverContent aria-label={find} className="p-0">
        <Command label={find}>
          <CommandInput placeholder={find} />
          <CommandList>
            <CommandEmpty>{say('Nothing found.', 'چیزی پیدا نشد.', 'Bir şey bulunamadı.')}</CommandEmpty>
            <CommandGroup heading={say('Task', 'تسک', 'Görev')}>
              <CommandItem>
                <RiridaFlag />
                {say('Change the priority', 'تغییر اولویت', 'Önceliği değiştir')}
              </CommandItem>
              <CommandItem keywords={['label']}>
                <RiridaTag />
                {say('Add a tag', 'افزودن برچسب', 'Etiket ekle')}
              </CommandItem>
            </CommandGroup>
            <CommandSeparator />
            <CommandGroup heading={say('People', 'افراد', 'Kişiler')}>
              <CommandItem disabled>
                <RiridaMail />
                {say('Send an email', 'فرستادن ایمیل', 'E-posta gönder')}
              </CommandItem>
            </CommandGroup>
          </CommandList>
        </Command>
      </PopoverContent>
    </Popover>
  )
}

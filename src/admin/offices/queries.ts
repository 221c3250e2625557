import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import { getMessageForwardingOptions, getOfficeSettings } from '@/services/offices'

export const useOfficeSettings = () =>
  useQuery({ queryKey: ['forwarding', 'offices'], queryFn: () => dataOf(getOfficeSettings()), gcTime: 0 })

export const useForwardingOptions = () =>
  useQuery({ queryKey: ['forwarding', 'options'], queryFn: () => dataOf(getMessageForwardingOptions()) })

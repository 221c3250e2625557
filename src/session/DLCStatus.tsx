import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { ask } from '@/app/ask'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { FailedFace, ListFace } from '@/app/widgets/ListFaces'
import { Spinner } from '@/app/widgets/Spinner'
import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import { getTcrRegistrationStatus } from '@/services/brand'
import { BrandFlow } from './brand/BrandFlow'

/** Shows whether the business is registered with the phone carriers (10DLC), and lets the user register it. */
export function DLCStatus() {
  const { back } = useGo()
  const [isFiling, setFiling] = useState(false)
  const status = useQuery({
    queryKey: ['tcrRegistration'],
    queryFn: () => dataOf(getTcrRegistrationStatus()),
    // Not cached, because the business may have been registered since the last visit, here or on another device.
    gcTime: 0,
  })

  return (
    <ContainerComponent>
      <TopNavigationBar title={strings.Telecom10DLCCertification} left={<BackButton />} />
      {status.isFetching && <Spinner size="large" style={styles.wait} />}
      {status.data &&
        (status.data.TcrRegistration ? (
          <ListFace
            icon={{ material: 'verified-user' }}
            title={strings.Complete}
            text="Your business is registered with the phone carriers."
          />
        ) : (
          <ListFace
            icon="ban"
            color={color.redStrong}
            title={strings.Incomplete}
            text="Your business isn’t registered with the phone carriers yet."
            button={{ title: strings.Start, onPress: () => setFiling(true) }}
          />
        ))}
      {status.isError && !status.isFetching && <FailedFace what="The status" onRetry={status.refetch} />}
      <BrandFlow isOpen={isFiling} showMessage={ask} onClose={() => setFiling(false)} onSkip={back} onDone={back} />
    </ContainerComponent>
  )
}

const styles = StyleSheet.create({ wait: { flex: 1 } })

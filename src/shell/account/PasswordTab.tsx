import { useState } from 'react'
import { View } from 'react-native'
import { CustomAlert, LoaderModal } from '@/core/dialogs'
import { translate } from '@/core/language'
import { useTyped } from '@/core/navigationRef'
import { Button, Eye, Form, space, TextField, withoutCorrections } from '@/core/ui'
import { changePassword, type PasswordChange } from '@/session'

const empty: PasswordChange = { old: '', next: '', again: '' }
const labels = { old: 'oldPassword', next: 'newPassword', again: 'newPasswordRe' } as const

export const PasswordTab = () => {
  const [entries, setEntries] = useTyped('passwords', empty)
  const [shown, setShown] = useState(false)
  const [wrong, setWrong] = useState(false)

  const save = async () => {
    LoaderModal.show()
    // The request layer has told the user when no answer came.
    const ended = await changePassword(entries)
      .then((problem) => ({ problem }))
      .catch(() => undefined)
    LoaderModal.hide()
    if (!ended) return
    const { problem } = ended
    setWrong(problem === 'oldPasswordWrong')
    if (problem === 'oldPasswordWrong') return
    if (problem) {
      CustomAlert.show({ message: 'unsuccess', messageTitle: problem })
      return
    }
    setEntries(empty)
    CustomAlert.show({ message: 'success', messageTitle: 'passwordUpdatedSuccess' })
  }

  return (
    <Form onSubmit={save}>
      {(send) => (
        <View style={{ gap: space.l }}>
          {(Object.keys(labels) as (keyof PasswordChange)[]).map((name) => (
            <TextField
              key={name}
              label={translate(labels[name])}
              testID={labels[name]}
              value={entries[name]}
              onChangeText={(text) => setEntries((typed) => ({ ...typed, [name]: text }))}
              error={name === 'old' && wrong ? translate('oldPasswordWrong') : undefined}
              secureTextEntry={!shown}
              autoComplete={name === 'old' ? 'current-password' : 'new-password'}
              {...withoutCorrections}
              onSubmitEditing={send}
              right={<Eye open={shown} onPress={() => setShown(!shown)} />}
            />
          ))}
          <Button title={translate('save')} disabled={!entries.next} onPress={send} />
        </View>
      )}
    </Form>
  )
}

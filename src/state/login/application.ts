import {send} from '@/api/send';
import {showToast} from '@/core/toast';
import {COUNTRY_CODE} from './contact';
import type {ApplicationMembers, LoginContext} from './LoginContext';
import type {LoginAccess} from './loginAccess';

function applicationBody(login: LoginContext) {
  const {loginMethod, loginForm, userType, organizationName, jobTitle, purpose, sourceChannel} = login;
  // What is undefined is left out of the body.
  return {
    email: loginMethod === 'email' ? loginForm.email.trim() : undefined,
    phone: loginMethod === 'phone' ? COUNTRY_CODE + loginForm.phone.trim() : undefined,
    user_type: userType,
    organization_name: userType === 'organization' ? organizationName.trim() : undefined,
    job_title: jobTitle.trim() || undefined,
    usage_purpose: purpose.trim(),
    source_channel: sourceChannel.trim() || undefined,
  };
}

export function createApplicationMembers({get, set}: LoginAccess): ApplicationMembers {
  return {
    userType: 'individual',
    setUserType: userType => set({userType}),
    organizationName: '',
    setOrganizationName: organizationName => set({organizationName}),
    jobTitle: '',
    setJobTitle: jobTitle => set({jobTitle}),
    purpose: '',
    setPurpose: purpose => set({purpose}),
    sourceChannel: '',
    setSourceChannel: sourceChannel => set({sourceChannel}),
    submitting: false,
    submitSuccess: false,
    setSubmitSuccess: submitSuccess => set({submitSuccess}),

    async handleSubmitRegistration() {
      set({submitting: true});
      const {error} = await send({
        method: 'POST',
        path: '/auth/registrations',
        body: applicationBody(get()),
        isPublic: true,
      });
      if (error) showToast(error, 'error');
      set({submitting: false, submitSuccess: !error});
    },
  };
}

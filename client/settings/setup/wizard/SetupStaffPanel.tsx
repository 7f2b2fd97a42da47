/*
 * Shows how many staff accounts exist and points to the screens where people and roles are
 * managed. It has no fields and saves nothing, so it needs neither the draft nor a busy flag.
 */
import { Link } from "react-router";
import { counted } from "../../../core/counted";
import { Icon } from "../../../core/ui/Icon";
import { withRestaurantParam } from "../../areas/entries";
import { LiveStatus, NextButton, StepForm } from "./StepForm";

/**
 * `staffCount` decides the tone of the status line: 0 gives the warning look, and any higher
 * number the success look.
 */
type Props = {
  restaurantName: string;
  staffCount: number;
  restParam: string | null;
  onNext: () => void;
};

/**
 * `onNext` is both the form's submit and the button's click. `NextButton` doesn't submit, so one
 * click moves on once.
 */
export function SetupStaffPanel({ restaurantName, staffCount, restParam, onNext }: Props) {
  return (
    <StepForm
      onSubmit={onNext}
      buttons={
        <>
          <Link className="btn" to="/team?tab=staff">
            <Icon name="team" size={18} /> Open Team & Shifts
          </Link>
          <Link
            className="btn sm:mr-auto"
            to={withRestaurantParam("/settings/staff-access/roles", restParam)}
          >
            <Icon name="shield" size={18} /> Review Role Permissions
          </Link>
          <NextButton title="Payments" onClick={onNext} />
        </>
      }
    >
      <LiveStatus icon="team" isDone={staffCount > 0} title="Active staff accounts:">
        {counted(staffCount, "team member")} linked to {restaurantName}.
      </LiveStatus>
      <p>
        Create logins and 4-digit terminal PINs for managers, cashiers, waiters and kitchen staff on
        the Team screen, and customize role permissions in Staff & Access.
      </p>
    </StepForm>
  );
}
